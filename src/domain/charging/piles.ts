/*
 * Turns charging piles from two back ends into the one shape that lists show. pileOfConnector
 * derives the type from the power, whereas pileOfGun keeps the type it gets. Each reads its own
 * table of states.
 */
import type { Connector, StationGun } from '@/types'
import { labels } from '@/utils/labels'
import { unit } from '@/utils/quantities'
import { hasValue, num, type Readable } from '@/utils/values'

export const SLOW = 0
export const FAST = 1
export const SUPER = 2

export const pileTypeName = labels({ [SLOW]: '慢充', [FAST]: '快充', [SUPER]: '超充' })

/** A charging pile as lists show it, from whichever back end it comes. */
export interface Pile {
  code: string
  type: number
  state: string
  colour: string
  power: string
  voltage?: string
  tags?: string[]
}

const green = 'var(--text-good)'
const red = 'var(--error-text)'
const grey = 'var(--text-faint)'

const connectorState = labels({ 0: '离网', 1: '空闲', 2: '占用', 3: '占用', 4: '占用', 255: '故障' }, '未知')
const connectorKind = labels({
  1: '家用插座',
  2: '交流接口插座',
  3: '交流接口插头',
  4: '直流接口插头',
  5: '无线充电座',
})
const standardYear = labels({ 1: '2001', 2: '2015' })

/**
 * Tests the higher limit first: 200 is SUPER, 120 is FAST and 7 is SLOW. A missing power gives -1
 * and so doesn't pass for slow.
 */
function typeOfPower(power: Readable): number {
  if (num(power) >= 200) return SUPER
  if (num(power) >= 30) return FAST
  return hasValue(power) ? SLOW : -1
}

/**
 * Limits of 200 and 750 give “200v - 750v”. The dash alone appears only when both are missing,
 * since + binds tighter than ||.
 */
function voltageText({ voltage_lower_limits: lowest, voltage_upper_limits: highest }: Connector): string {
  return (hasValue(lowest) ? `${lowest}v` : '') + (hasValue(highest) ? ` - ${highest}v` : '') || '-'
}

export const pileOfConnector = (connector: Connector): Pile => ({
  code: connector.connectorId ?? '',
  type: typeOfPower(connector.power),
  state: connectorState(connector.status),
  colour: num(connector.status) === 1 ? green : red,
  power: unit(connector.power, 'kw'),
  voltage: voltageText(connector),
  tags: [connectorKind(connector.connector_type), `国标${standardYear(connector.national_standard)}`].filter(Boolean),
})

/**
 * The position is the status code, so the order matters. Free is 0 here, but 1 in connectorState.
 */
const gunStates: [name: string, colour: string][] = [
  ['空闲', green],
  ['充电', '#1f5fd6'],
  ['离线', grey],
  ['故障', red],
  ['占用', '#a85a00'],
  ['预约', '#6741d9'],
]

export function pileOfGun({ pileGunCode = '', pileType, status, totalPower }: StationGun): Pile {
  const [state, colour] = gunStates[num(status, -1)] ?? ['未知', grey]
  return { code: String(pileGunCode), type: num(pileType, -1), state, colour, power: unit(totalPower, 'kw') }
}
