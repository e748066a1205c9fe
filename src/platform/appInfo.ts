import { appVersion } from '@/settings'

interface AppInfo {
  version: string
}

/** What the phone knows of the installed app. */
export const appInfo = async (): Promise<AppInfo> => ({ version: appVersion })

/** Whether the server has another release than the one that runs; rejects when it can't be reached. */
export async function isOutdated(): Promise<boolean> {
  const script = document.querySelector('script[type=module]')!.getAttribute('src')!
  const answer = await fetch(location.pathname, { cache: 'no-store', signal: AbortSignal.timeout(5000) })
  return answer.ok && !(await answer.text()).includes(script)
}
