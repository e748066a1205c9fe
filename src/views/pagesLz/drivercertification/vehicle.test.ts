/*
 * Checks that `complete` gathers the data of a vehicle licence photo by photo, starting from
 * `unknown`, and that `readyToSend` then writes the inspection date with hyphens.
 */
import { expect, test } from 'vitest'
import type { RecognisedLicence } from '@/types'
import { complete, readyToSend, unknown } from './vehicle'

const front = { plate_num: '新B70365', vin: 'LZGJL4X45KX012345', vehicle_type: '重型半挂牵引车' }

test('a driver can photograph the two sides of a vehicle licence in any order', () => {
  const back = { inspection_record: '检验有效期至2027年6月', plate_num: '' }
  const read = (...sides: RecognisedLicence[]) => sides.reduce(complete, unknown)
  expect(read(front, back)).toEqual({
    steerPlate: '新B70365',
    steerVin: 'LZGJL4X45KX012345',
    steerModel: '重型半挂牵引车',
    steerCheckTime: '2027-6-01',
    inspection_record: '检验有效期至2027年6月',
  })
  expect(read(back, front)).toEqual(read(front, back))
})

// A year and month in the record give the first day of that month. Without them `steerCheckTime`
// counts: eight digits in a row get hyphens, even if sent as a number, and other text stays as it
// is.
test.each([
  [{ inspection_record: '检验有效期至2027年06月新B(99)' }, '2027-06-01'],
  [{ inspection_record: '见副页', steerCheckTime: '20270630' }, '2027-06-30'],
  [{ steerCheckTime: 20270630 }, '2027-06-30'],
  [{ steerCheckTime: '2027年6月30日' }, '2027年6月30日'],
  [{ inspection_record: '见副页' }, ''],
])('the app reads from a vehicle licence until when the inspection is valid: %o, until %s', (licence, date) => {
  expect(readyToSend(complete(unknown, licence)).steerCheckTime).toBe(date)
})
