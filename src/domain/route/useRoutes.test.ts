/*
 * Gives `useRoutes` one list of routes after another and checks that the choice follows a route's
 * name, not its index.
 */
import { expect, test } from 'vitest'
import type { PlannedRoute } from './plan'
import { useRoutes } from './useRoutes'

const way = (policy: string, distance: number): PlannedRoute => ({ policy, distance, duration: 0, line: [] })

test('the chosen kind of route stays chosen when the routes are planned again', () => {
  const { index, route, show } = useRoutes(() => ({ areas: [], stores: [], type: '' }))
  const [usual, short, other] = [way('大众常选', 1), way('最短距离', 2), way('大众常选', 3)]
  show([usual, short, other])
  expect(route.value).toBe(usual)
  index.value = 1
  show([short, other])
  expect(route.value).toBe(short)
  // `indexOf` gives -1 here, so the index falls to 0, while the chosen name is kept for the next
  // list.
  show([usual, other])
  expect(route.value).toBe(usual)
  show([usual, short, other])
  expect(route.value).toBe(short)
  // The names 大众常选,0 and 大众常选,1 tell the two routes of the same policy apart.
  index.value = 2
  show([usual, short, other])
  expect(route.value).toBe(other)
})
