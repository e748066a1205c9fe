import type { Numeric } from './wire'

/** The newest published version of the app. */
export interface VersionInfo {
  /** 1: the member has to install this version. 2: the member can skip it. */
  model?: Numeric
  versionCode?: Numeric
  versionNumber?: string
  content?: string
  /** The download page. */
  url?: string
}
