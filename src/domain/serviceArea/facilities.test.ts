/*
 * Checks the small readers that turn a record's flags, charging brands and road direction into
 * what screens show.
 */
import { expect, it } from 'vitest'
import { getChargingProject, getServiceProjectList } from './facilities'
import { extractCitiesAdvanced } from './labels'

it('a service area shows only the facilities that its configuration names', () => {
  // `isOilStation` stands on the record itself, where the default check doesn't look: it reads
  // only `config`.
  const shown = (config: object) => getServiceProjectList({ isOilStation: true, ...config }).filter(item => item.show)
  expect(shown({})).toEqual([])
  // The order is that of `projects`, not of the flags, and either of its two flags is enough for
  // 淋浴间.
  expect(shown({ config: { isDriverShower: true, isChargeStation: true } }).map(item => item.name)).toEqual([
    '充电站',
    '淋浴间',
  ])
})

it('charging brands that the app doesn’t know aren’t shown', () => {
  expect(getChargingProject([{ ident: '蔚来', idleNum: 2 }, { ident: '某充', idleNum: 1 }, { idleNum: 0 }])).toEqual([
    { ident: '蔚来', idleNum: 2, type: '蔚来', icon: 'home/weilai.png' },
  ])
})

// Eleven characters stand before 到 in the fourth case, but the pattern takes at most ten, so the
// match starts at 二. Text that doesn't match keeps its spaces, as ' 上海 ' shows.
it.each([
  ['北京到上海方向', '【北京  -  上海】 '],
  [' 北京 到 上海 方向', '【北京  -  上海】 '],
  ['G40北京到上海方向', '【北京  -  上海】 '],
  ['一二三四五六七八九十百到上海方向', '【二三四五六七八九十百  -  上海】 '],
  [' 上海 ', '【 上海 】 '],
  ['', ''],
  [7, ''],
  [undefined, ''],
])('a service area shows the direction of its road in short: %j', (direction, text) => {
  expect(extractCitiesAdvanced(direction)).toBe(text)
})
