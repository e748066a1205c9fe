import dayjs from 'dayjs'

/** A moment as the back ends write it, now unless another one is told. */
export const timeText = (moment?: dayjs.ConfigType) => dayjs(moment).format('YYYY-MM-DD HH:mm:ss')

export const inHours = (hours: number) => timeText(dayjs().add(hours, 'hour'))
export const inDays = (days: number) => timeText(dayjs().add(days, 'day'))
export const hoursAgo = (hours: number) => inHours(-hours)
export const daysAgo = (days: number) => inDays(-days)
