/**
 * Describes a service area's announcement, in which any field may be missing.
 */
export interface ServiceAreaNotice {
  id?: string | number
  name?: string
  createTime?: string
  createUser?: string
  /** HTML. */
  content?: string
}
