/*
 * Checks the menu's geometry with three categories of 11, 5 and 1 goods: how they split into
 * blocks, which blocks are drawn for a view, and which category a height belongs to.
 */
import { expect, it } from 'vitest'
import type { CartLine } from '@/domain/cart'
import { categoryAt, drawnBlocks, HEAD, menuBlocks, ROW, TITLE } from './layout'

/**
 * The lines are empty slots, because the layout depends only on how many there are.
 */
const category = (size: number) => ({ name: `${size}`, isMust: false, lines: Array<CartLine>(size) })
const blocks = menuBlocks([category(11), category(5), category(1)])
const sizes = (list: typeof blocks) => list.map(({ lines }) => lines.length)

it('the dishes of a menu follow one another without a gap', () => {
  expect(sizes(blocks)).toEqual([5, 5, 1, 5, 1])
  expect(blocks.map(({ title }) => title)).toEqual(['11', undefined, undefined, '5', '1'])
  // The last block has no successor, so its end is compared with the full height: 17 rows, three
  // titles and the head.
  blocks.forEach(({ top, height }, index) =>
    expect(blocks[index + 1]?.top ?? 17 * ROW + 3 * TITLE + HEAD).toBe(top + height),
  )
})

it('a long menu draws only the dishes that the member sees, and a screen around them', () => {
  const { top } = blocks[3]!
  expect(sizes(drawnBlocks(blocks, 0, 400))).toEqual([5])
  // The view from 1820 to 2320 has a margin of 500. The last block starts at exactly 2820, which
  // no longer counts as inside.
  expect(sizes(drawnBlocks(blocks, top - 100, top + 400))).toEqual([5, 1, 5])
  expect(sizes(drawnBlocks(blocks, top + 400, top + 900))).toEqual([1, 5, 1])
})

it('a menu knows to which category the member has scrolled', () => {
  const { top } = blocks[4]!
  // Height 0 lies above the first block, which starts at `HEAD`, and falls back to category 0.
  expect([0, top - 1, top].map(height => categoryAt(blocks, height))).toEqual([0, 1, 2])
})
