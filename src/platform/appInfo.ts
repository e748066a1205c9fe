import { appVersion } from '@/settings'

interface AppInfo {
  version: string
}

/** The version of the installed app. In a browser, that is the version of the build. */
export const appInfo = async (): Promise<AppInfo> => ({ version: appVersion })

/** Whether the server has another release than the one that runs; rejects when it can't be reached. */
async function isOutdated(): Promise<boolean> {
  const script = document.querySelector('script[type=module]')!.getAttribute('src')!
  const answer = await fetch(location.pathname, { cache: 'no-store', signal: AbortSignal.timeout(5000) })
  return answer.ok && !(await answer.text()).includes(script)
}

/**
 * Called when a file of the app can't be fetched. Reloads the app if a new release has replaced its files, or if this
 * has happened before (`again`) and the server can be reached. Tells whether it reloads.
 */
export async function startsAnew(again = false): Promise<boolean> {
  const outdated = await isOutdated().catch(() => undefined)
  // Some browsers don't fetch a script again that has failed once.
  const isNeeded = outdated || (again && outdated === false)
  if (isNeeded) location.reload()
  return isNeeded
}
