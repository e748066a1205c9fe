import { appVersion } from '@/settings'

export interface AppInfo {
  version: string
}

/** What the phone knows of the installed app. */
export const appInfo = async (): Promise<AppInfo> => ({ version: appVersion })
