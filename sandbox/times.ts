import dayjs from 'dayjs'

/** A time as the back ends write it. Without a `moment`, it is now. */
export const timeText = (moment?: dayjs.ConfigType) => dayjs(moment).format('YYYY-MM-DD HH:mm:ss')

export const inHours = (hours: number) => timeText(dayjs().add(hours, 'hour'))
export const inDays = (days: number) => timeText(dayjs().add(days, 'day'))
export const hoursAgo = (hours: number) => inHours(-hours)
export const daysAgo = (days: number) => inDays(-days)
