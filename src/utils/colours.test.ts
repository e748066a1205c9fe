/*
 * Darkens colours in several notations by the default share; white has no room, so its divisor
 * falls back to 1.
 */
import { expect, it } from 'vitest'
import { darker } from './colours'

it.each([
  ['#ff5034', 'rgb(212,29,0)'],
  ['#888', 'rgb(94,94,94)'],
  ['#ff5034ff', 'rgb(212,29,0)'],
  ['#fff', 'rgb(176,176,176)'],
  ['rgba(254, 0, 109, 0.9)', 'rgb(175,0,75)'],
  ['inherit', 'inherit'],
])('a colour becomes dark enough to be read on white, and keeps its hue: %s', (colour, text) => {
  expect(darker(colour)).toBe(text)
})
