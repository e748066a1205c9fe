import type { Numeric } from './wire'

/** What allows one post of a file to an object storage, and where the file will lie there. */
export interface StoragePolicy {
  host?: string
  accessid?: string
  policy?: string
  signature?: string
  dir?: string
}

export interface StorageAssignment extends StoragePolicy {
  /** The kind of storage. 1 and 2 take the post that the policy allows; no other is known. */
  filestorage?: Numeric
  /** What the public address of the file begins with. */
  fileurl?: string
  /** In seconds. */
  overtime?: Numeric
}
