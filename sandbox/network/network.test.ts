/*
 * Checks the generated network as a whole: its size, its unique ids, the links between opposite
 * sides, the distance of areas from their road, and the routes found across it.
 */
import { expect, it } from 'vitest'
import { kilometres } from './geometry'
import { roads, sites } from './roads'
import { routesBetween } from './routes'
import { areaOf, areas } from './serviceAreas'

it('each service area of the sandbox lies on its road, and its two sides name each other', () => {
  expect(roads).toHaveLength(6)
  expect(new Set(sites.map(site => site.name)).size).toBeGreaterThanOrEqual(60)
  expect(new Set(areas.map(area => area.record.id)).size).toBe(areas.length)
  for (const { code, site, position, record } of areas) {
    // A site with a single side has an empty code here, so there is nothing to compare.
    const opposite = record.oppositeDirectionCode
    if (opposite) expect(areaOf(opposite)?.record.oppositeDirectionCode).toBe(code)
    // Measures to the points of the line. An area is moved 110 metres away from one of them, which
    // leaves room below 0.2 km.
    if (position) expect(Math.min(...site.road.line.map(point => kilometres(point, position)))).toBeLessThan(0.2)
  }
})

it('the sandbox finds two routes from Altay to Hotan, the shorter one first', () => {
  const [altay, hotan] = [
    { lat: 47.84, lng: 88.14 },
    { lat: 37.11, lng: 79.92 },
  ]
  const [first, other] = routesBetween(altay, hotan)
  expect(first!.line.at(-1)).toEqual(hotan)
  expect(first!.length).toBeGreaterThan(kilometres(altay, hotan))
  // This also proves that a second motorway was found: without one, `other` would be the ordinary
  // road, which has 0.94 of the first length.
  expect(other!.length).toBeGreaterThan(first!.length)
})
