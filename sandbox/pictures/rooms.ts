/*
 * Draws the inside of a service area's room on a field of 750 × 500. `room` finds the first row of
 * `rooms` whose words occur in the name, takes sign, wall and furniture from it, and lets dice
 * made from the name choose the floor. The pieces of furniture are fragments placed by their left
 * edge or middle and measured from `FLOOR`.
 */
import { dice } from '../network/dice'
import { box, type Colours, disc, downwards, drawing, line, shaded, shape, sign, times } from './drawing'
import type { Glyph } from './glyphs'

/**
 * The height where wall and floor meet. The floor's own height in `room`, 128, is 500 less this
 * and has to change with it.
 */
const FLOOR = 372

/**
 * The arms stand out 14 on both sides whatever the width, so 210 gives a sofa with the same arms.
 */
const armchair = (x: number, colour: string, width = 130) =>
  box(x, FLOOR - 92, width, 100, colour, 26) +
  box(x - 14, FLOOR - 52, 34, 72, colour, 16) +
  box(x + width - 20, FLOOR - 52, 34, 72, colour, 16) +
  box(x + 16, FLOOR - 40, width - 32, 40, '#ffffff66', 12)

/**
 * The middle leaf rises 96 and the outer two 64. The pot comes last and hides the stems' lower
 * ends.
 */
const plant = (x: number) =>
  times(5, leaf =>
    line(`M${x} ${FLOOR - 20}q${(leaf - 2) * 10}-50 ${(leaf - 2) * 26}-${96 - Math.abs(leaf - 2) * 16}`, '#6fa85b', 12),
  ) + shape(`M${x - 28} ${FLOOR - 30}h56l-8 54h-40Z`, '#c77b52')

/**
 * `x` and `y` are the corner of the pane; the frame reaches 8 beyond it.
 */
const view = (x: number, y: number) =>
  box(x - 8, y - 8, 226, 156, '#fff', 8) +
  shaded(['#8fc9ff', '#e9f6ff'], fill => box(x, y, 210, 140, fill), downwards) +
  shape(`M${x} ${y + 110}l56-62 40 40 50-66 64 74v44H${x}Z`, '#8fb0cb') +
  box(x, y + 118, 210, 22, '#a9c983') +
  line(`M${x + 105} ${y}v140`, '#fff', 6)

const cabin = (x: number) =>
  box(x, 96, 150, FLOOR - 84, '#ffffff88', 8) +
  line(`M${x + 75} 132v34M${x + 48} 168h54`, '#8a98a5', 7) +
  times(4, drop => line(`M${x + 54 + drop * 14} 186v34`, '#7fc4dc', 4, 'stroke-dasharray="6 12"')) +
  line(`M${x + 132} 220v48`, '#8a98a5', 6)

const cot = (x: number) =>
  box(x, FLOOR - 96, 190, 14, '#c99a6b', 7) +
  box(x, FLOOR - 10, 190, 14, '#c99a6b', 7) +
  times(8, bar => box(x + 6 + bar * 25, FLOOR - 92, 7, 92, '#dcb48a')) +
  box(x + 8, FLOOR - 34, 174, 24, '#fff', 8)

const workbench = (x: number) =>
  box(x, FLOOR - 70, 240, 18, '#8a5f43', 4) +
  box(x + 14, FLOOR - 54, 18, 66, '#6d4b36') +
  box(x + 208, FLOOR - 54, 18, 66, '#6d4b36') +
  box(x + 56, FLOOR - 104, 84, 34, '#e0473a', 6)

/**
 * Tyre 0 is the lowest; a step of 34 for a height of 32 leaves a gap of 2.
 */
const tyres = (x: number) =>
  times(
    3,
    tyre =>
      box(x, FLOOR - 22 - tyre * 34, 110, 32, '#3a3f49', 14) + box(x + 8, FLOOR - 9 - tyre * 34, 94, 5, '#5d6370'),
  )

/**
 * Order matters, as the first match wins: `/./` fits any ordinary name and must stay last. The
 * furniture is a function, so just the chosen room's is built.
 */
const rooms: [RegExp, Glyph, Colours, () => string][] = [
  [/淋浴/, 'shower', ['#dff1f5', '#c3e3ea'], () => times(3, index => cabin(232 + index * 166))],
  [/母婴/, 'bottle', ['#fdeef0', '#fbe0e3'], () => view(280, 92) + armchair(262, '#f2a3b0') + cot(486)],
  [/维修/, 'wrench', ['#e8ebf0', '#d5dae2'], () => workbench(250) + tyres(560)],
  [/./, 'truck', ['#fff3e4', '#fbe6cd'], () => view(380, 92) + armchair(262, '#5f86b8', 210) + plant(560) + plant(680)],
]

/** A room of a service area; the number at the end of its name turns the light. */
export function room(name: string) {
  // The name must not be empty, since even the last row needs one character.
  const [, glyph, wall, furniture] = rooms.find(([words]) => words.test(name))!
  const floor = dice(name).pick(['#d9bf9c', '#cdb08a', '#c9c4bb'])
  // The boards draw together towards the wall: they start 150 apart at the lower edge and end 138
  // apart. The furniture comes last and stands in front of everything.
  return drawing(
    750,
    500,
    shaded(wall, fill => box(0, 0, 750, FLOOR, fill), downwards) +
      box(0, FLOOR, 750, 128, floor) +
      times(6, board => line(`M${board * 150 - 60} 500l${90 - board * 12}-${500 - FLOOR}`, '#0000000f', 4)) +
      box(0, FLOOR - 8, 750, 10, '#ffffff99') +
      disc(118, 168, 66, '#fff') +
      sign(glyph, '#ff6b45', 84, 76, 126) +
      furniture(),
  )
}
