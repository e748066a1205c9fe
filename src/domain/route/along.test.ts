/*
 * Checks which service areas a route lists, which of two sides it picks and in what order, by
 * running `areasAlong` on short made-up lines. Traffic keeps to the right, so the expected side
 * changes with the direction of travel.
 */
import { expect, it } from 'vitest'
import type { Position, ServiceAreaRecord } from '@/types'
import { areasAlong } from './along'

const area = (serviceAreaName: string, lat: number, lng: number, code = serviceAreaName) =>
  ({ serviceAreaName, serviceAreaPartitionCode: code, latitude: lat, longitude: lng }) as unknown as ServiceAreaRecord

/**
 * Due east along latitude 43, so a smaller latitude means the right side of the road.
 */
const eastwards: Position[] = [
  { lat: 43, lng: 87 },
  { lat: 43, lng: 89 },
]
const codes = (areas: ServiceAreaRecord[], line: Position[]) =>
  areasAlong(areas, line).map(({ serviceAreaPartitionCode }) => serviceAreaPartitionCode)

// The limit is 0.01 degrees: 42.991 is 0.009 away, 42.9899 is 0.0101. An area at 43.001 is near
// enough, but on the left by more than `WIDTH`.
it.each([
  ['beside a long straight stretch', 42.991, 88, true],
  ['a little too far away', 42.9899, 88, false],
  ['that has only the other side of the road', 43.001, 88, false],
  ['just behind the start', 42.999, 86.995, false],
  ['without coordinates', 0, 0, false],
])('a route lists a service area only if the driver can stop there: an area %s', (_, lat, lng, isAlong) =>
  expect(codes([area('A', lat, lng)], eastwards)).toHaveLength(isAlong ? 1 : 0),
)

it('a route lists the side of a service area that lies on the right of the road', () => {
  const sides = [area('A', 43.001, 88, 'north'), area('A', 42.999, 88, 'south')]
  expect(codes(sides, eastwards)).toEqual(['south'])
  expect(codes(sides, eastwards.toReversed())).toEqual(['north'])

  const southwards = [41.5, 40.5].map(lat => ({ lat, lng: 86 }))
  const banks = [area('B', 41, 85.999, 'west'), area('B', 41, 86.001, 'east')]
  expect(codes(banks, southwards)).toEqual(['west'])
  expect(codes(banks, southwards.toReversed())).toEqual(['east'])
})

it('a route that starts in a service area lists the side on which it starts', () =>
  expect(
    codes([area('A', 43.001, 88, 'north'), area('A', 42.999, 88, 'south')], [{ lat: 42.999, lng: 88 }, eastwards[1]!]),
  ).toEqual(['south']))

it('a route lists the correct side of a service area even where two of its parts meet', () => {
  const middle = { lat: 43, lng: 88 }
  // `middle` comes twice, as where two steps join. `placesAlong` drops the repeat, because a piece
  // without length would make `passingOf` divide by zero.
  const steps = [eastwards[0]!, middle, middle, eastwards[1]!]
  expect(codes([area('A', 43.001, 88.001, 'north'), area('A', 42.999, 88.001, 'south')], steps)).toEqual(['south'])
})

// The south side wins first and is then dropped for lying behind the start. The north side doesn't
// take its place.
it('a route leaves out a service area whose correct side lies behind the start', () =>
  expect(codes([area('A', 43.001, 87.002, 'north'), area('A', 42.999, 86.998, 'south')], eastwards)).toEqual([]))

it('a driver sees the service areas of a route in the order in which they pass them', () => {
  // East, south, then back west. The areas get the positions 0.05, 0.7, 2.35 and 2.9 in points of
  // the line, whatever their order in the list.
  const bend = [...eastwards, { lat: 42.9, lng: 89 }, { lat: 42.9, lng: 87 }]
  const areas = [
    area('fourth', 42.9, 87.2),
    area('second', 43, 88.4),
    area('third', 42.9, 88.3),
    area('first', 43, 87.1),
  ]
  expect(codes(areas, bend)).toEqual(['first', 'second', 'third', 'fourth'])
  expect(codes(areas, bend.toReversed())).toEqual(['fourth', 'third', 'second', 'first'])
})

// Both sides have `left` 0, and only a smaller value replaces the first.
it('a service area shows only once on a route if both its sides have the same position', () =>
  expect(codes([area('A', 43, 88, 'one'), area('A', 43, 88, 'other')], eastwards)).toEqual(['one']))
