import type { Numeric } from './wire'

/** Something that a member has lost, or that was found at a service area. */
export interface LostFoundRecord {
  id?: Numeric
  /** 1 open, 2 cancelled, 3 given back. */
  status?: Numeric
  serviceAreaName?: string
  /** The name of the category to which the thing belongs. */
  lostName?: string
  lostDescribe?: string
  lostLocation?: string
  phone?: string | number
  lostTime?: string
  createTime?: string
  /** JSON text of a list of `Contact`. */
  serviceAreaContacts?: string
}

export interface Contact {
  linkname?: string
  linkphone?: string | number
}

export interface LostFoundKind {
  categoryId?: Numeric
  categoryName?: string
}

export interface LostFoundCategory {
  parentCategoryId?: Numeric
  parentCategoryName?: string
  list?: LostFoundKind[]
}
