import { documents } from './documents'
import { log4js } from './log4js'

const LIFE = 7 * 24 * 3600 * 1000

/** The age in milliseconds of a folder named after its day, from 00:00 UTC of that day; NaN for other names. */
function age(name: string): number {
  const [, year, month, day] = name.match(/^(\d{4})(\d{2})(\d{2})$/) ?? []
  return Date.now() - Date.UTC(Number(year), Number(month) - 1, Number(day))
}

/** Removes the logs that are at least seven days old. */
export async function clearLogs(): Promise<void> {
  let names: string[]
  try {
    names = await documents.list('logs')
  } catch (error) {
    return log4js.error(error, '清理日志文件')
  }
  const old = names.filter(name => age(name) >= LIFE)
  await Promise.allSettled(old.map(name => documents.remove(`logs/${name}`)))
  if (!names.length) log4js.info('没有可清理的日志文件', 'Schedule clearLogs')
  else if (old.length) log4js.info('清理日志文件清理完成', 'Schedule clearLogs')
}
