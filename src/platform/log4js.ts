import { documents } from './documents'

const secretField = /token|password|passwd|pwd|secret|authorization/i
const secretInText = new RegExp(
  `((?:${secretField.source})[\\w-]*["'\\\\]*\\s*[=:]\\s*["'\\\\]*(?:bearer\\s+)?)[^\\s"'\\\\&,;}]+`,
  'gi',
)

/** Session tokens and passwords never reach a file. */
const hideSecrets = (text: string) => text.replace(secretInText, '$1***')

function asText(data: unknown): string {
  if (typeof data === 'string') return data
  if (data instanceof Error) {
    const { stack, message } = data
    // The browser's own failures have none.
    if (!stack) return String(data)
    return stack.includes(message) ? stack : `${message}\n${stack}`
  }
  try {
    return JSON.stringify(data, (key, value) => (secretField.test(key) ? '***' : value)) ?? ''
  } catch {
    return String(data)
  }
}

/** Day and time where the phone is, without the package for dates, which no start needs. */
function localTime() {
  const now = new Date()
  now.setMinutes(now.getMinutes() - now.getTimezoneOffset())
  return now.toISOString().split(/T|\./)
}

async function write(data: unknown, tag: unknown, level: string): Promise<void> {
  const [day = '', time] = localTime()
  const entry = `[${day} ${time}] [${level}] [${asText(tag)}] ${asText(data)} \n`
  try {
    await documents.append(`logs/${day.replaceAll('-', '')}/${level}.log`, hideSecrets(entry))
  } catch (error) {
    console.error('getFile failed: ', error)
  }
}

/** The app's log on the phone: a folder for each day, a file for each level. Never fails towards its caller. */
export const log4js = {
  error: (data: unknown, tag?: unknown, level = 'err'): void => void write(data, tag, level),
  info: (data: unknown, tag?: unknown): void => void write(data, tag, 'info'),
}
