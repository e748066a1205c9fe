import dayjs from 'dayjs'

/** A time as the back ends write it. Without a `moment`, it is now. */
export const timeText = (moment?: dayjs.ConfigType) => dayjs(moment).format('YYYY-MM-DD HH:mm:ss')

export const inHours = (hours: number) => timeText(dayjs().add(hours, 'hour'))
export const inDays = (days: number) => timeText(dayjs().add(days, 'day'))

/**
 * The time of something that happened about so many hours ago. The last six hours and today are exact. On earlier days,
 * it was between 8 and 22 h, and each day at another time. What is older always has the earlier time.
 */
export function hoursAgo(hours: number) {
  const time = dayjs().subtract(hours, 'hour')
  const day = time.startOf('day')
  const days = dayjs().diff(day, 'day')
  if (!days || hours < 6) return timeText(time)
  const first = 8 * 3600 + ((days * 4967) % 18_000)
  return timeText(day.add(first + time.diff(day, 'second') * 0.36, 'second'))
}
export const daysAgo = (days: number) => hoursAgo(days * 24)

/** How many hours of this day are over. */
export const hoursToday = () => dayjs().diff(dayjs().startOf('day'), 'hour', true)

/**
 * Shortens `hours` so that what happened so long ago was today; what is older stays so. Lists of this day, month or year
 * then have something to show, even on the first morning of the year.
 */
export const today = (hours: number) => Math.min(hours, (hoursToday() * hours) / (hours + 1))
