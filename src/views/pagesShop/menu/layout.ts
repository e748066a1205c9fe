import type { CartLine } from '@/domain/cart'

/** A category of the menu. Its goods have the form of cart lines, whether or not they are in the cart. */
export interface Category {
  name: string
  isMust: boolean
  lines: CartLine[]
}

/** A few goods of one category, which are drawn together. Lengths are in rpx. */
export interface Block {
  key: string
  category: number
  /** The name of the category. Only its first block has a title. */
  title?: string
  lines: CartLine[]
  top: number
  height: number
}

export const HEAD = 48
export const TITLE = 90
export const ROW = 162
/** The number of goods in a block: few enough that a slow phone draws them between two frames. */
const PART = 5

/** Divides the menu into blocks. All heights are fixed, so that the place of each block needn't be measured. */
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

/** The blocks to draw: those in view (`from` to `to`), and one more screenful above and below, ready for scrolling. */
export function drawnBlocks(blocks: Block[], from: number, to: number): Block[] {
  const margin = to - from
  return blocks.filter(({ top, height }) => top + height > from - margin && top < to + margin)
}

/** The index of the category at the given height of the menu. */
export const categoryAt = (blocks: Block[], height: number): number =>
  blocks.findLast(({ top }) => top <= height)?.category ?? 0
