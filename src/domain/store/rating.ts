import { num, type Readable } from '@/utils/values'

/** The stars of a store, with a decimal unless it has none yet. */
export function starsText(stars: Readable): string {
  const read = num(stars)
  return read && Number.isInteger(read) ? `${read}.0` : String(read)
}
