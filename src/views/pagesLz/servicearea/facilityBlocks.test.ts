/*
 * Checks which facility blocks a service area gets, by sending raw records through
 * `readServiceArea` and then `facilityBlocks`. Only the names of the blocks and their order are
 * compared, not the facts or tiles inside.
 */
import { expect, test } from 'vitest'
import { readServiceArea } from '@/domain/serviceArea'
import type { Sent, ServiceAreaRecord } from '@/types'
import { facilityBlocks } from './facilityBlocks'

// The row about the ended restriction has a start time, yet expects no block, because the status
// alone decides.
test.each<[string, Sent<ServiceAreaRecord>, string[]]>([
  ['nothing', {}, []],
  ['a restriction that has ended', { attach: { restrictStatus: 2, restrictStartTime: '08:00' } }, []],
  ['a restriction', { attach: { restrictStatus: '1' }, restrictVehicle: '[5]' }, ['限行区域']],
  ['a restriction without particulars', { attach: { restrictStatus: 1 } }, ['限行区域']],
  ['a maintenance point without particulars', { vehicleMaintenanceInfo: { id: 1 } }, ['维修站']],
  ['a shower without particulars', { config: { isDriverShower: true }, showerRoomInfo: { pictureUrl: ' ' } }, []],
  ['a shower', { config: { isDriverShower: true }, showerRoomInfo: { quantity: '2' } }, ['淋浴间']],
  ['rooms that are not for guests', { attach: { stayHotelNumber: 4 } }, []],
  [
    'parking places and a toilet',
    { config: { isCarParking: true }, attach: { thirdToiletsNumber: 1 } },
    ['停车场', '卫生间'],
  ],
  ['a defibrillator', { config: { isMedicalDevice: true } }, ['医疗救援']],
])('the page of a service area shows the facilities that it has: an area with %s', (_, record, names) => {
  // The cast lets a row give just the fields it is about.
  const area = readServiceArea(record as ServiceAreaRecord)
  expect(facilityBlocks(area).map(block => block.name)).toEqual(names)
})
