/*
 * Checks which labels `withRoom` keeps and on which side `labelSide` puts them. Each label needs a
 * room of 130 by 100 pixels on this frame: a third of the width and a seventh of the height.
 */
import { expect, it } from 'vitest'
import { boxOn, labelSide, withRoom } from './view'

const frame = { zoom: 8, width: 390, height: 700, left: 0, top: 0, moved: false }
/** The position `x` pixels east and `y` pixels north of a point on the equator. At zoom 8, a degree has 182 pixels. */
const pixels = (x: number, y: number) => ({ lat: (y * 360) / 65_536, lng: 87 + (x * 360) / 65_536 })

it.each([
  ['close beside one another', [129, 0], false],
  ['a third of the width apart', [130.1, 0], true],
  ['close above one another', [0, 99], false],
  ['a seventh of the height apart', [0, 100.1], true],
  ['a little apart in both directions', [129, 99], false],
])('two names on a map both show only if they have room: %s', (_, [x = 0, y = 0], fits) => {
  const [first, second] = [pixels(0, 0), pixels(x, y)]
  expect(withRoom([first, second], frame)).toEqual(fits ? [first, second] : [first])
})

it('if a map has no room for two names, the first in the list shows', () => {
  const [a, b, c] = [pixels(0, 0), pixels(100, 0), pixels(200, 0)]
  expect(withRoom([a, b, c], frame)).toEqual([a, c])
  expect(withRoom([b, a, c], frame)).toEqual([b])
  // One zoom level more doubles the distances, from 100 to 200 pixels.
  expect(withRoom([b, a, c], { ...frame, zoom: 9 })).toEqual([b, a, c])
})

it('far from the equator, where a map is stretched, names have more room', () => {
  const [south, north] = [
    { lat: 43, lng: 87 },
    { lat: 43.45, lng: 87 },
  ]
  // 0.45 degrees of latitude are about 82 pixels at the equator, but about 112 at 43 degrees
  // north.
  expect(withRoom([south, north], frame)).toHaveLength(2)
  expect(withRoom([pixels(0, 0), { lat: 0.45, lng: 87 }], frame)).toHaveLength(1)
})

it('a name on a map doesn’t show where something covers it', () => {
  const [a, b, c] = [pixels(100, 0), pixels(200, 0), pixels(300, 0)]
  expect(withRoom([a, b, c], frame)).toEqual([a, c])
  // `b` doesn't move up when `a` is covered: `c` was chosen before the covers were considered, so
  // it comes first, and `b` is too close to it.
  expect(withRoom([a, b, c], frame, [boxOn(a, frame, { width: 20, height: 20 })])).toEqual([c])
})

it('no name on a map hides the member’s position, except for the first in the list', () => {
  const [place, other] = [pixels(0, 0), pixels(200, 0)]
  // Three positions of the member: south of the place, north of it, and so near that a label on either side hides them.
  const [south, north, near] = [pixels(20, -10), pixels(20, 40), pixels(20, 10)]
  // For `near`, the member's box reaches from 10 pixels above the place to 20 below, so it touches
  // both sides. The label goes below because the member is to the north.
  expect([undefined, south, north, near].map(self => labelSide(place, frame, self))).toEqual([
    'above',
    'above',
    'below',
    'below',
  ])
  expect(withRoom([other, place], frame, [], north)).toEqual([other, place])
  expect(withRoom([other, place], frame, [], near)).toEqual([other])
  expect(withRoom([place, other], frame, [], near)).toEqual([place, other])
})
