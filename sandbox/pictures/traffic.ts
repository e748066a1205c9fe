/*
 * Supplies pieces of road traffic as markup to be placed inside a larger picture. A vehicle is
 * described around its own origin, and a group then moves and scales it, so `x` and `y` mean its
 * upper left corner rather than its wheels. Paint colours come from one shared palette through the
 * caller's dice, so the number of draws made here affects whatever the caller draws next. The
 * motorway lays the road first and then puts one vehicle on it.
 */
import type { Dice } from '../network/dice'
import { box, disc, shape, times } from './drawing'

/**
 * Shared by cars and lorries; the windows are dark and the lamps red or white on their own, so a
 * new colour here should still contrast with those.
 */
const vehicleColours = ['#ff5034', '#3379fc', '#f6f7f9', '#ffb340', '#4a4f5a', '#25b15d']

/** A car that drives past. */
export function car(draw: Dice, x: number, y: number, size = 1) {
  const colour = draw.pick(vehicleColours)
  // The wheels reach down to 24 + 6.5 = 30.5 before scaling. On the motorway, with size 1.4 and an
  // offset of 12, they touch the road about 55 units below its upper edge.
  return `<g transform="translate(${x} ${y}) scale(${size})">${
    '<ellipse cx="36" cy="27" rx="38" ry="4" fill="#0003"/>' +
    shape('M4 24c-3 0-4-10 2-12l12-2 8-9c1-1 2-1 4-1h16c2 0 3 0 5 2l8 9 7 2c5 1 5 11 2 11Z', colour) +
    shape('M22 10l7-7h8v7ZM40 3h6c2 0 3 1 4 2l5 5H40Z', '#33415a', 'opacity=".75"')
  }${disc(18, 24, 6.5, '#2c2f36')}${disc(56, 24, 6.5, '#2c2f36')}${disc(18, 24, 2.5, '#c9ccd3')}${disc(56, 24, 2.5, '#c9ccd3')}</g>`
}

/** A car that drives away. */
export const carFromBehind = (draw: Dice, x: number, y: number, size: number) =>
  `<g transform="translate(${x} ${y}) scale(${size})">${
    '<ellipse cx="40" cy="62" rx="44" ry="5" fill="#0003"/>' +
    box(8, 48, 13, 15, '#2c2f36', 4) +
    box(59, 48, 13, 15, '#2c2f36', 4) +
    shape(
      'M4 30c0-4 3-6 6-7l8-17c1-3 3-4 6-4h32c3 0 5 1 6 4l8 17c3 1 6 3 6 7v20a5 5 0 0 1-5 5H9a5 5 0 0 1-5-5Z',
      draw.pick(vehicleColours),
    ) +
    shape('M24 8h32l6 15H18Z', '#33415a', 'opacity=".75"') +
    box(9, 32, 14, 7, '#ff3b30', 3) +
    box(57, 32, 14, 7, '#ff3b30', 3) +
    box(28, 42, 24, 8, '#f4f5f7', 2)
  }</g>`

/**
 * Stripe and cab are drawn from the dice separately, so they may differ or happen to match. The
 * wheels end at 47 + 8 = 55 before scaling.
 */
export const lorry = (draw: Dice, x: number, y: number, size = 1) =>
  `<g transform="translate(${x} ${y}) scale(${size})">${
    '<ellipse cx="70" cy="53" rx="72" ry="5" fill="#0003"/>' +
    box(0, 0, 98, 44, '#f7f8fa', 4) +
    box(0, 16, 98, 8, draw.pick(vehicleColours)) +
    shape('M102 12h20c4 0 6 2 8 6l8 14v14h-36Z', draw.pick(vehicleColours)) +
    shape('M110 18h11l7 13h-18Z', '#33415a', 'opacity=".75"')
  }${[18, 36, 116].map(wheel => disc(wheel, 47, 8, '#2c2f36') + disc(wheel, 47, 3, '#c9ccd3')).join('')}</g>`

/** A motorway that runs past, down to the foot of the picture. */
export const motorway = (draw: Dice, y: number) =>
  box(0, y, 750, 500 - y, '#6d727d') +
  box(0, y, 750, 5, '#f3f4f6') +
  times(8, index => box(index * 104 - 20, y + (500 - y) * 0.52, 58, 6, '#f3f4f6', 3)) +
  (draw.chance(0.5) ? lorry(draw, draw.between(60, 520), y - 14, 1.15) : car(draw, draw.between(80, 600), y + 12, 1.4))
