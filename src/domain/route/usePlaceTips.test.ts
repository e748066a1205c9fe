/*
 * Runs one search for place suggestions against a stubbed `fetch` and checks which tips are left
 * once the answer is in.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { usePlaceTips } from './usePlaceTips'

afterEach(() => vi.unstubAllGlobals())

it('a member who searches for a place is offered only places whose position is known', async () => {
  // An empty list as `location` gives `placeOf` no position, so `findTips` filters the city out.
  const tips = [
    { name: '石河子市', location: [] },
    { name: '石河子站', district: '石河子市', address: [], location: '86.02,44.27' },
  ]
  vi.stubGlobal('fetch', async () => Response.json({ tips }))
  const search = usePlaceTips()
  await search.findTips('石河子')
  expect([search.tips.value, search.notice.value]).toEqual([
    [{ name: '石河子站', district: '石河子市', location: '86.02,44.27' }],
    '',
  ])
})
