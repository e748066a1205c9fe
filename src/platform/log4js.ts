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
    // Some errors of the browser itself have no stack.
    if (!stack) return String(data)
    return stack.includes(message) ? stack : `${message}\n${stack}`
  }
  try {
    return JSON.stringify(data, (key, value) => (secretField.test(key) ? '***' : value)) ?? ''
  } catch {
    return String(data)
  }
}

/** Day and time in the phone's time zone. Does without the date package, so that the start needn't fetch it. */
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

/** The app's log on the phone: a folder for each day, a file for each level. The caller never hears of a failure. */
export const log4js = {
  error: (data: unknown, tag?: unknown, level = 'err'): void => void write(data, tag, level),
  info: (data: unknown, tag?: unknown): void => void write(data, tag, 'info'),
}
