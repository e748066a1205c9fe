import { appVersion } from '@/settings'

interface AppInfo {
  version: string
}

/** What the phone knows of the installed app. */
export const appInfo = async (): Promise<AppInfo> => ({ version: appVersion })

/** Whether the server has another release than the one that runs; rejects when it can't be reached. */
async function isOutdated(): Promise<boolean> {
  const script = document.querySelector('script[type=module]')!.getAttribute('src')!
  const answer = await fetch(location.pathname, { cache: 'no-store', signal: AbortSignal.timeout(5000) })
  return answer.ok && !(await answer.text()).includes(script)
}

/**
 * For a file of the app that can't be fetched, maybe `again`. Where a new release has taken the old files away, the app
 * starts anew; tells whether it does.
 */
export async function startsAnew(again = false): Promise<boolean> {
  const outdated = await isOutdated().catch(() => undefined)
  // Some browsers don't fetch a script again that has failed once.
  const isNeeded = outdated || (again && outdated === false)
  if (isNeeded) location.reload()
  return isNeeded
}
