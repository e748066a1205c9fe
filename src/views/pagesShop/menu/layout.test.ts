import { expect, it } from 'vitest'
import type { CartLine } from '@/domain/cart'
import { categoryAt, drawnBlocks, HEAD, menuBlocks, ROW, TITLE } from './layout'

const category = (size: number) => ({ name: `${size}`, isMust: false, lines: Array<CartLine>(size) })
const blocks = menuBlocks([category(30), category(31), category(1)])
const sizes = (list: typeof blocks) => list.map(({ lines }) => lines.length)

it('draws categories whole and long ones in parts, one below the other without a gap', () => {
  expect(sizes(blocks)).toEqual([30, 15, 15, 1, 1])
  expect(blocks.map(({ title }) => title)).toEqual(['30', '31', undefined, undefined, '1'])
  blocks.forEach(({ top, height }, index) =>
    expect(blocks[index + 1]?.top ?? 62 * ROW + 3 * TITLE + HEAD).toBe(top + height),
  )
})

it('draws what is in view and a screen around it', () => {
  const second = blocks[1].top
  expect(sizes(drawnBlocks(blocks, 0, 1000))).toEqual([30])
  expect(sizes(drawnBlocks(blocks, second - 500, second + 500))).toEqual([30, 15])
  expect(sizes(drawnBlocks(blocks, second + 1200, second + 2200))).toEqual([15, 15])
})

it('knows the category at a height', () => {
  const { top } = blocks[4]
  expect([0, top - 1, top].map(height => categoryAt(blocks, height))).toEqual([0, 1, 2])
})
