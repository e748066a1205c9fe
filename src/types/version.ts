import type { Numeric } from './wire'

/** The newest published version of the app. */
export interface VersionInfo {
  /** 1 must be installed, 2 may be. */
  model?: Numeric
  versionCode?: Numeric
  versionNumber?: string
  content?: string
  /** The download page. */
  url?: string
}
