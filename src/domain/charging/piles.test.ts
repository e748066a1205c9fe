/*
 * Checks how `pileOfConnector` sorts piles by power and words their voltage, using records that
 * hold only the fields under test.
 */
import { expect, it } from 'vitest'
import type { Connector, Sent } from '@/types'
import { FAST, pileOfConnector, SLOW, SUPER } from './piles'

const pile = (connector: Sent<Connector>) => pileOfConnector(connector as Connector)

// Each limit belongs to the faster type: 200 is super fast, 199.9 only fast. Power may also come
// as text.
it.each([
  [200, SUPER],
  ['199.9', FAST],
  [30, FAST],
  [29.9, SLOW],
  [undefined, -1],
])('a charging pile counts as slow, fast or super fast by its power: %s kW is type %s', (power, type) => {
  expect(pile({ power }).type).toBe(type)
})

it.each([
  [{ voltage_lower_limits: 200, voltage_upper_limits: 750 }, '200v - 750v'],
  [{ voltage_lower_limits: 220 }, '220v'],
  [{}, '-'],
])('a charging pile shows its voltage: %j reads %s', (limits, voltage) => {
  expect(pile(limits).voltage).toBe(voltage)
})
