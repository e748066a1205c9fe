import type { Numeric } from './wire'

/** The permission to upload one file to an object storage, and the path that the file gets there. */
export interface StoragePolicy {
  host?: string
  accessid?: string
  policy?: string
  signature?: string
  dir?: string
}

export interface StorageAssignment extends StoragePolicy {
  /** The kind of storage. The app can upload to 1 and 2 only. */
  filestorage?: Numeric
  /** What the public address of the file begins with. */
  fileurl?: string
  /** How long an upload may take, in seconds. */
  overtime?: Numeric
}
