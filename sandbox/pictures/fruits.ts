/*
 * Builds SVG markup, as strings, for fresh fruit, and pairs each drawing with a pattern to be
 * tested against a product name. Shape makers such as round and pear take colours and return a
 * Fruit, which three then sets out as a group; grapes and the melons lay out a whole picture at
 * once. None of the drawers here use the dice, so a given row gives the same markup each time.
 * Markup added later is painted over what came before, so the order of the terms is the order from
 * back to front.
 */
import type { Dice } from '../network/dice'
import { type Colours, disc, line, shaded, shape, times } from './drawing'

/**
 * The shadow is an ellipse flattened to 0.16 of its width, so a reach of 66 gives a height radius
 * of 10.56. It has to come first in a sum, or it would darken the fruit.
 */
const ground = (x: number, y: number, reach: number) =>
  `<ellipse cx="${x}" cy="${y}" rx="${reach}" ry="${reach * 0.16}" fill="#0000001c"/>`
const gloss = (x: number, y: number, size: number) => disc(x, y, size, '#fff', 'opacity=".5"')
const stalk = (x: number, y: number) =>
  line(`M${x} ${y}c0-16 4-24 14-32`, '#7a5a38', 7) +
  shape(`M${x + 8} ${y - 14}c14-20 38-20 50-8-14 16-36 18-50 8Z`, '#5fa84e')

/** One fruit, 140 wide, with its middle at x, y. */
type Fruit = (x: number, y: number) => string

const round =
  (colours: Colours): Fruit =>
  (x, y) =>
    ground(x, y + 66, 66) +
    shaded(colours, fill =>
      shape(
        `M${x} ${y - 54}c30-22 76-8 74 42-2 46-36 76-56 78-8 0-10-4-18-4s-10 4-18 4c-20-2-54-32-56-78-2-50 44-64 74-42Z`,
        fill,
      ),
    ) +
    gloss(x - 36, y - 24, 13) +
    stalk(x, y - 46)

/**
 * The nine speckles are scattered by remainders, not by dice: index 3 gives 87 % 70 = 17 and 51 %
 * 50 = 1, so a speckle at x - 17, y + 7.
 */
const pear =
  (colours: Colours): Fruit =>
  (x, y) =>
    ground(x, y + 72, 60) +
    shaded(colours, fill =>
      shape(
        `M${x} ${y - 86}c28 0 30 30 34 52 6 28 34 40 34 72 0 30-32 40-68 40s-68-10-68-40c0-32 28-44 34-72 4-22 6-52 34-52Z`,
        fill,
      ),
    ) +
    times(9, index => disc(x - 34 + ((index * 29) % 70), y + 6 + ((index * 17) % 50), 2.4, '#a9802a')) +
    gloss(x - 28, y + 6, 12) +
    stalk(x, y - 82)

/**
 * The lowest fruit comes last so that it overlaps the two behind it.
 */
const three = (fruit: Fruit) => () => fruit(130, 158) + fruit(272, 168) + fruit(202, 256)

const grapes = (colours: Colours) => () =>
  line('M204 96c0-26 6-38 22-50', '#7a5a38', 9) +
  shape('M196 92c-60 12-90-12-94-44 40-14 84 4 94 44ZM212 88c14-36 54-48 88-34-8 34-46 50-88 34Z', '#5fa84e') +
  times(5, row =>
    times(5 - row, index => {
      // Rows shrink from five grapes to one and stay centred on 200: row 0 runs from x 88 to 312,
      // row 4 has a single grape at 200, 324. Steps of 56 against a radius of 32 make neighbours
      // overlap by 8.
      const [x, y] = [200 + (index - (4 - row) / 2) * 56, 128 + row * 49]
      return shaded(colours, fill => disc(x, y, 32, fill)) + gloss(x - 11, y - 12, 7)
    }),
  )

const melon = () =>
  ground(160, 328, 140) +
  shaded(['#f3d27a', '#cf9a3a'], fill => `<ellipse cx="158" cy="220" rx="136" ry="108" fill="${fill}"/>`) +
  times(6, index =>
    line(`M${52 + index * 42} ${150 + Math.abs(2.5 - index) * 12}q${(index - 2.5) * 12} 70 0 140`, '#f9e6b0', 4),
  ) +
  times(4, index => line(`M${44 + index * 8} ${170 + index * 32}q110 24 ${228 - index * 16} 0`, '#f9e6b0', 4)) +
  ground(282, 344, 92) +
  shape('M178 256c60 92 168 84 204-6 4-8-4-12-12-8-60 34-120 36-180 6-8-4-16 0-12 8Z', '#b9c46a') +
  shape('M188 254c58 72 150 66 184-4-60 34-124 34-184 4Z', '#ffb05c') +
  times(
    5,
    index =>
      `<ellipse cx="${232 + index * 24}" cy="${276 + Math.sin((index / 4) * 3.14) * 8}" rx="8" ry="4" fill="#fff1cf"/>`,
  )

/**
 * Index 0 to 4 fills the upper row of seeds, 5 to 8 the lower one with four.
 */
const watermelon = () =>
  ground(206, 320, 150) +
  shape('M44 150h312a156 156 0 0 1-312 0Z', '#2f8a4a') +
  shape('M58 150h284a142 142 0 0 1-284 0Z', '#dff0c4') +
  shape('M70 150h260a130 130 0 0 1-260 0Z', '#f0503f') +
  times(
    9,
    index =>
      `<ellipse cx="${112 + (index % 5) * 44}" cy="${182 + Math.floor(index / 5) * 40}" rx="5" ry="8" fill="#3a2226"/>`,
  )

/** Fresh fruit, by words in the names; what stands first wins. */
export const fruits: [RegExp, (draw: Dice) => string][] = [
  [/西瓜/, watermelon],
  [/(?<!黄)瓜$/, melon],
  [/苹果/, three(round(['#ff8d6a', '#cf2a2c']))],
  [/梨$/, three(pear(['#f0e27a', '#b9c03c']))],
  [/杏$|桃$|橙|橘/, three(round(['#ffd06b', '#f08a2c']))],
  [/石榴$/, three(round(['#f2637a', '#a8243f']))],
  [/葡萄$|提子/, grapes(['#dcef9a', '#94bb3f'])],
]
