import { num, type Readable } from '@/utils/values'

/** The rating of a store as a text, such as "4.0", or "0" while there is none. */
export function starsText(stars: Readable): string {
  const read = num(stars)
  return read && Number.isInteger(read) ? `${read}.0` : String(read)
}
