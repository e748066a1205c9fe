/*
 * Feeds `locationParse` a map answer whose city is an empty array and expects an undefined city
 * instead of that array.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { locationParse } from './place'

afterEach(() => vi.unstubAllGlobals())

it('a place outside any city is shown without a city', async () => {
  const found = [{ name: '北湖公园', addressComponent: { province: '新疆维吾尔自治区', city: [] } }]
  vi.stubGlobal('fetch', async () => Response.json(found))
  expect(await locationParse(86.08, 44.31)).toMatchObject({ name: '北湖公园', cityName: undefined })
})
