import { expect, it } from 'vitest'
import type { Position, ServiceAreaRecord } from '@/types'
import { areasAlong } from './along'

const area = (serviceAreaName: string, lat: number, lng: number, code = serviceAreaName) =>
  ({ serviceAreaName, serviceAreaPartitionCode: code, latitude: lat, longitude: lng }) as unknown as ServiceAreaRecord

const eastwards: Position[] = [
  { lat: 43, lng: 87 },
  { lat: 43, lng: 89 },
]
const codes = (areas: ServiceAreaRecord[], line: Position[]) =>
  areasAlong(areas, line).map(({ serviceAreaPartitionCode }) => serviceAreaPartitionCode)

it.each([
  ['beside a long straight stretch', 42.991, 88, true],
  ['a little too far away', 42.9899, 88, false],
  ['that has only the other side of the road', 43.001, 88, false],
  ['just behind the start', 42.999, 86.995, false],
  ['without coordinates', 0, 0, false],
])('an area %s', (_, lat, lng, isAlong) =>
  expect(codes([area('A', lat, lng)], eastwards)).toHaveLength(isAlong ? 1 : 0),
)

it('takes the side on the right of the way', () => {
  const sides = [area('A', 43.001, 88, 'north'), area('A', 42.999, 88, 'south')]
  expect(codes(sides, eastwards)).toEqual(['south'])
  expect(codes(sides, eastwards.toReversed())).toEqual(['north'])
})

it('at the start of a route, takes the side on which it begins', () =>
  expect(
    codes([area('A', 43.001, 88, 'north'), area('A', 42.999, 88, 'south')], [{ lat: 42.999, lng: 88 }, eastwards[1]!]),
  ).toEqual(['south']))

it('takes the right side also between two steps of the route', () => {
  const middle = { lat: 43, lng: 88 }
  const steps = [eastwards[0]!, middle, middle, eastwards[1]!]
  expect(codes([area('A', 43.001, 88.001, 'north'), area('A', 42.999, 88.001, 'south')], steps)).toEqual(['south'])
})

it('leaves out both sides of a service area if the right one lies behind the start of the route', () =>
  expect(codes([area('A', 43.001, 87.002, 'north'), area('A', 42.999, 86.998, 'south')], eastwards)).toEqual([]))

it('lists the areas in the order of the route, also if it turns back', () => {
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

it('takes the first of two sides at the same place', () =>
  expect(codes([area('A', 43, 88, 'one'), area('A', 43, 88, 'other')], eastwards)).toEqual(['one']))
