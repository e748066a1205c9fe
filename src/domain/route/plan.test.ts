/*
 * Feeds made-up answers of the map service to both planners and checks the labels, the handling of
 * failed searches and the texts for time and length.
 */
import { expect, it, vi } from 'vitest'
import { getDrivingRoute } from '@/platform/mapService'
import { durationText, kilometresText, planAtOnce, planRoutes } from './plan'

vi.mock('@/platform/mapService')

const [from, to] = [
  { lat: 43, lng: 87 },
  { lat: 42, lng: 93 },
]
/**
 * The line needs two points, since the planners discard shorter ones.
 */
const way = (distance: number, duration: number) => ({ distance, duration, steps: [{ polyline: '87,43;93,42' }] })
const answer = (...paths: object[]) => ({ paths }) as never

// In the last case one route is both fastest and shortest. It gets only the label for time, and
// the other keeps the default.
it.each([
  [[way(500, 60)], ['速度最快']],
  [
    [way(500, 60), way(400, 90), way(600, 95)],
    ['时间最短', '距离最短', '大众常选'],
  ],
  [
    [way(400, 60), way(500, 60)],
    ['时间最短', '大众常选'],
  ],
])('a driver reads what is best about each route, such as the shortest time: $1', async (paths, policies) => {
  vi.mocked(getDrivingRoute).mockResolvedValue(answer(...paths))
  expect((await planAtOnce(from, to)).map(({ policy }) => policy)).toEqual(policies)
})

it('a driver gets the routes that were found, even if one of the searches fails', async () => {
  // Only the first of the three searches rejects, so the label 大众常选 is missing below.
  vi.mocked(getDrivingRoute)
    .mockResolvedValue(answer(way(500, 60)))
    .mockRejectedValueOnce(new Error())
  expect((await planRoutes(from, to)).map(({ policy }) => policy)).toEqual(['最短距离', '高速优先'])
  // Searches that succeed without any path also count as finding nothing.
  vi.mocked(getDrivingRoute).mockResolvedValue(answer())
  await expect(planRoutes(from, to)).rejects.toMatchObject({ msg: '路线规划失败' })
})

// Leftover seconds are cut off: 3725 is one hour and 125 seconds, so 2 minutes.
it.each([
  [59, '1分钟内'],
  [60, '1分钟'],
  [3600, '1小时0分钟'],
  [3725, '1小时2分钟'],
])('the time for a route is shown in hours and minutes: %i seconds are %s', (seconds, text) =>
  expect(durationText(seconds)).toBe(text),
)

it('the length of a route is shown in kilometres', () =>
  expect([1500, 538_046].map(kilometresText)).toEqual(['1.5', '538.05']))
