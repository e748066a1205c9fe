/*
 * Checks how raw records of service areas and facilities become the complete objects that screens
 * use. Most cases hand `readServiceArea` or `readFacility` a record with gaps, numbers sent as
 * text or broken JSON, and compare the fields that come out. The others cover the flag lookup for
 * maps and the list of shower facilities.
 */
import { describe, expect, it } from 'vitest'
import type { Sent, ServiceAreaRecord } from '@/types'
import { hasFacility, mapShowerFacilities, readFacility, readServiceArea } from './record'

/**
 * The cast lets a test pass numbers as text; it converts nothing at run time.
 */
const received = (record: Sent<ServiceAreaRecord>) => record as ServiceAreaRecord

describe('a service area', () => {
  it('has a value for everything that screens show, even if its record is empty', () => {
    const area = readServiceArea(null)
    expect(area).toMatchObject({
      serviceAreaPartitionName: '',
      position: null,
      distance: 0,
      status: -1,
      labels: [],
      phones: [],
      facilities: [],
      energyStations: [],
      chargingBrands: [],
      chargingCount: null,
      maintenance: null,
    })
    expect(area.attach.carParkingNum).toBe(0)
    // Banner and thumbnail have different default pictures, so a screen has one to show even
    // without a record.
    expect(area.pictures).toEqual([expect.stringMatching(/\/home\/station\.png$/)])
    expect(area.thumbnail).toMatch(/\/home\/serviceLogo\.png$/)
  })

  it('shows its numbers and lists even if the back end sends them as text', () => {
    const record = received({
      id: 7,
      latitude: '43.9',
      longitude: '87.5',
      distance: '12.30',
      status: '1',
      bannerImgUrl: 'https://a/1.png,https://a/2.png',
      contacts: '[{"linkphone":"0991-1"},{"linkphone":""},null]',
      restrictVehicle: '[5,0]',
      labels: [{ label: '' }, { label: '有热水' }],
      attach: { oilStationBrand: '2', oilStationOils: '92#,95#', carParkingNum: '80' },
    })
    // `area.record` is the same object as `record`, so only a copy made beforehand can reveal a
    // change to it.
    const before = structuredClone(record)
    const area = readServiceArea(record)
    // The codes `[5,0]` come out as 0, then 5, because the names follow the order of
    // `restrictVehicleList`. The brand '2' becomes a number before it is compared, which gives
    // 中石化.
    expect(area).toMatchObject({
      position: { lat: 43.9, lng: 87.5 },
      distance: 12.3,
      status: 1,
      pictures: ['https://a/1.png', 'https://a/2.png'],
      phones: ['0991-1'],
      labels: ['有热水'],
      restrictVehicleNames: ['禁止7座(含)以上客车通行', '禁止危化品车辆通行'],
      energyStations: [{ name: '加油站', brand: '中石化', oils: ['92#', '95#'] }],
      attach: { carParkingNum: 80 },
    })
    expect(area.record).toBe(record)
    expect(record).toEqual(before)
  })

  it('shows without phone numbers if the back end sends them in a broken form', () => {
    // `0991-1` isn't JSON, while `{}` parses but isn't a list; both must end as an empty list. The
    // maintenance record needs its `id`, or `maintenance` would be null.
    const record = received({
      contacts: '0991-1',
      restrictVehicle: '{}',
      vehicleMaintenanceInfo: { id: 1, contacts: 'x' },
    })
    expect(readServiceArea(record)).toMatchObject({ phones: [], restrictVehicleNames: [], maintenance: { phones: [] } })
  })

  it('lists the charging brands that the app knows, in the order of the back end', () => {
    // 某充 is dropped as an unknown brand and 理想 because it has no counts. 蔚来 stays, with 0 for its
    // missing `idleNum`.
    const dataMap = {
      chargs: [{}],
      quant: {
        蔚来: { totalNum: '4' },
        某充: { idleNum: 9, totalNum: 9 },
        国网: { idleNum: 3, totalNum: 8 },
        理想: null,
      },
      count: { idleNum: '12', totalNum: 21 },
    }
    const area = readServiceArea(received({ dataMap }))
    expect(area.chargingBrands.map(({ ident, idleNum, totalNum }) => [ident, idleNum, totalNum])).toEqual([
      ['蔚来', 0, 4],
      ['国网', 3, 8],
    ])
    expect(area.chargingCount).toEqual({ idleNum: 12, totalNum: 21 })
    // The length of `chargs` decides: without entries there, the totals in `count` are ignored.
    expect(readServiceArea(received({ dataMap: { ...dataMap, chargs: [] } })).chargingCount).toBeNull()
  })
})

it('maps find more facilities of a service area than its own page shows', () => {
  // The charging flag stands outside `config`, where `hasFacility` looks but the list of
  // facilities doesn't.
  const record = received({ isChargeStation: true, config: { isDriverShower: true } })
  expect(readServiceArea(record).facilities.map(facility => facility.name)).toEqual(['淋浴间'])
  expect(hasFacility(record, 'isChargeStation')).toBe(true)
  expect(hasFacility(record, 'isShowerRoom', 'isDriverShower')).toBe(true)
  expect(hasFacility(record, 'isOilStation')).toBe(false)
})

it('a shower room lists each of its facilities only once', () => {
  // The code soapDish, once trimmed, and the name 肥皂盒 find the same entry, so the set keeps one.
  // 浴缸 matches nothing and is left out.
  expect(mapShowerFacilities([' soapDish ', '肥皂盒', '毛巾杆', '浴缸']).map(({ code, name }) => [code, name])).toEqual(
    [
      ['soapDish', '肥皂盒'],
      ['towelRack', '毛巾杆'],
    ],
  )
})

it('a facility shows even if fields are missing in its record', () => {
  // The device without a name gets an empty one in its group, but `deviceNames` leaves it out.
  const facility = readFacility({ classifyList: [{ devices: [{ deviceName: '沙发' }, {}] }, {}] })
  expect(facility).toMatchObject({ id: undefined, pictures: [], quantity: 0, deviceNames: ['沙发'] })
  expect(facility.picture).toMatch(/\/home\/nologo\.png$/)
  expect(facility.area.serviceAreaName).toBe('')
})
