/*
 * Checks the position and size of each picture for the numbered arrangements, including pictures
 * without a size and an unknown number.
 */
import { expect, test } from 'vitest'
import type { DecoPicture } from '@/types'
import { arrange } from './arrangements'

const pictures = (...sizes: [number, number][]) =>
  sizes.map(([width, height]) => ({ width, height })) as unknown as DecoPicture[]
const square: [number, number] = [100, 100]
/**
 * Reduces each box to x, y, width and height, rounded because some sizes are fractions: 172.5
 * becomes 173.
 */
const places = (style: number, list: DecoPicture[]) =>
  arrange(style, list).boxes.map(({ x, y, width, height }) => [x, y, width, height].map(Math.round))

// Each case has a name, the arrangement's number, the pictures and the expected boxes. In the
// first, the second picture starts at 20 + 355 + 20 = 395. In the second, the tall picture of 1 by
// 9 doesn't stretch its row.
test.each([
  [
    'one below the other',
    1,
    pictures([710, 355], square),
    [
      [20, 20, 710, 355],
      [20, 395, 710, 710],
    ],
  ],
  [
    'a row is as high as its first picture',
    2,
    pictures(square, [1, 9], [2, 1]),
    [
      [20, 20, 345, 345],
      [385, 20, 345, 345],
      [20, 385, 345, 173],
    ],
  ],
  [
    'a large picture beside a column of small ones',
    4,
    pictures(square, square, square),
    [
      [20, 20, 345, 365],
      [385, 20, 345, 173],
      [385, 213, 345, 173],
    ],
  ],
  [
    'square and wide, wide and square',
    5,
    pictures(square, square, square, square),
    [
      [20, 20, 230, 230],
      [270, 20, 460, 230],
      [20, 270, 460, 230],
      [500, 270, 230, 230],
    ],
  ],
  [
    'four pictures where five have room',
    7,
    pictures(square, square, square, square),
    [
      [20, 20, 223, 223],
      [263, 20, 223, 223],
      [20, 263, 223, 223],
      [263, 263, 223, 223],
    ],
  ],
  ['a picture without a size counts as a square', 0, pictures([0, 0]), [[15, 0, 720, 750]]],
  ['an unknown arrangement shows no pictures', 9, pictures(square), []],
])('pictures on the mall’s pages stand as the operator has arranged them: %s', (_, style, list, expected) =>
  expect(places(style, list)).toEqual(expected),
)
