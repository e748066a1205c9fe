import type { CartLine } from '@/domain/cart'

/** A category of the menu; each of its goods is the line that it would be in the cart. */
export interface Category {
  name: string
  isMust: boolean
  lines: CartLine[]
}

/** What is drawn together: a few goods of one category. Lengths are in rpx. */
export interface Block {
  key: string
  category: number
  /** Only the first block of a category has one. */
  title?: string
  lines: CartLine[]
  top: number
  height: number
}

export const HEAD = 48
export const TITLE = 90
export const ROW = 162
/** Few enough that a slow phone draws them between two frames. */
const PART = 5

/** Every height is fixed, so that the place of each goods is a sum and nothing has to be measured. */
export function menuBlocks(categories: Category[]): Block[] {
  let top = HEAD
  return categories.flatMap(({ name, lines }, category) =>
    Array.from({ length: Math.ceil(lines.length / PART) }, (_, part) => {
      const drawn = lines.slice(part * PART, (part + 1) * PART)
      const height = (part ? 0 : TITLE) + drawn.length * ROW
      top += height
      const title = part ? undefined : name
      return { key: `${category}/${part}`, category, title, lines: drawn, top: top - height, height }
    }),
  )
}

/** What lies between two heights, with as much again above and below. */
export function drawnBlocks(blocks: Block[], from: number, to: number): Block[] {
  const margin = to - from
  return blocks.filter(({ top, height }) => top + height > from - margin && top < to + margin)
}

/** The category whose title was the last to reach the height. */
export const categoryAt = (blocks: Block[], height: number): number =>
  blocks.findLast(({ top }) => top <= height)?.category ?? 0
