/*
 * Turns service areas that have chargers or fuel into energy stations, once, when the module
 * loads. The guns are taken over from the connectors of the area, so codes and powers agree in
 * both places, and the counts of piles and the prices by period follow from those guns. Star
 * ratings and comments come from series of their own, seeded with the id and the code. The dates
 * of the comments are counted back from the moment of loading, so only their distances stay the
 * same between starts.
 */
import dayjs from 'dayjs'
import { hotline } from '@/settings'
import type { EnergyStation, PileCounts, Sent, StationComment, StationGun, StationRuleCost } from '@/types'
import { picture } from '../kit'
import { dice } from './dice'
import { type Area, areas } from './serviceAreas'

/**
 * The `status` of a charging gun at a station, by the `status` of the same connector at its service area.
 * In this order: offline, free, charging, reserved, occupied, faulty.
 */
const gunStates: Record<number, number> = { 0: 2, 1: 0, 2: 1, 3: 5, 4: 4, 255: 3 }

/** Prices per kWh in yuan, for electricity and for service. Each applies from the hour `from` until the next one. */
const periods = [
  { from: 0, unitPrice: 0.3215, serviceCharge: 0.45 },
  { from: 8, unitPrice: 0.7862, serviceCharge: 0.6 },
  { from: 12, unitPrice: 0.5538, serviceCharge: '0.55' },
  { from: 18, unitPrice: 0.9124, serviceCharge: 0.6 },
  { from: 23, unitPrice: 0.5538, serviceCharge: 0.45 },
]
const fuels = [
  { name: '92#', price: 7.42, unit: '升' },
  { name: '95#', price: '7.97', unit: '升' },
  { name: '0#', price: 7.06, unit: '升' },
]
const praises = [
  '服务很好，加油员热情',
  '充电速度快，车位宽敞',
  '位置好找，卫生间干净',
  '价格比市区还便宜',
  '排队有点久，整体不错',
]
const writers = ['戈壁长风', '林间小路', '天山来客', '老马识途', '一路向西', '雪域行者']

/**
 * The hour wraps at 24, so the end of the last period becomes 00:00:00 of the same day and stands
 * before its own start of 23:00:00.
 */
const timeOfDay = (hour: number) => `2024-01-01 ${String(hour % 24).padStart(2, '0')}:00:00`
/**
 * A period ends where the next one begins: `endOf(0)` is 8. The last one has no successor and ends
 * at 24, so `periods` must stay sorted by `from`.
 */
const endOf = (index: number) => periods[index + 1]?.from ?? 24

/**
 * Under 30 gives 0, from 30 to below 200 gives 1, and from 200 gives 2: a power of 7 is type 0,
 * 120 is type 1 and 480 is type 2. `pileCounts` relies on these three numbers.
 */
const pileType = (power: number) => (power >= 200 ? 2 : power >= 30 ? 1 : 0)

export interface Station {
  area: Area
  record: Sent<EnergyStation> & { stationRuleCost: Sent<StationRuleCost>[] }
  guns: Sent<StationGun>[]
  comments: Sent<StationComment>[]
}

function pileCounts(guns: Sent<StationGun>[]): Sent<PileCounts> {
  const of = (type: number) => {
    const piles = guns.filter(gun => gun.pileType === type)
    // The power of a type is that of its strongest gun, not a sum: 60, 120 and 120 give 120. The
    // leading 0 covers a type without guns, where `Math.max` would otherwise return -Infinity.
    const power = Math.max(0, ...piles.map(gun => Number(gun.totalPower)))
    return [piles.length, piles.filter(gun => gun.status === 0).length, power]
  }
  // The values are matched by their place in the returned array, so the order in `of` and the
  // order of the names here must change together.
  const [[acTotal, acOffLineCount, acTotalPower], [dcTotal, dcOffLineCount, dcTotalPower]] = [of(0), of(1)]
  const [dcSuperTotal, dcSuperOffLineCount, dcSuperTotalPower] = of(2)
  return {
    acTotal,
    acOffLineCount,
    acTotalPower,
    dcTotal,
    dcOffLineCount,
    dcTotalPower,
    dcSuperTotal,
    dcSuperOffLineCount,
    dcSuperTotalPower,
  }
}

/**
 * The complete area gets 25 comments, others 0 to 14, where 0 leaves an empty list. Dates fall
 * strictly from one comment to the next, because the random part is at most 8 days and the step is
 * 9: the first is 1 to 8 days old, the second 10 to 17.
 */
function commentsOf(area: Area): Station['comments'] {
  const draw = dice(`comments ${area.code}`)
  return Array.from({ length: area.complete ? 25 : draw.between(0, 14) }, (_, index) => ({
    userheadimage: index % 5 ? picture('people', draw.between(1, 12)) : '',
    userName: draw.pick(writers),
    avgscore: draw.between(6, 10) / 2,
    createtime: dayjs()
      .subtract(index * 9 + draw.between(1, 8), 'day')
      .format(`YYYY-MM-DD 1${index % 10}:26:08`),
    discount: index % 3 ? draw.between(0, 900) / 100 : undefined,
    content: draw.pick(praises),
    replys: draw.chance(0.3) ? [{ content: '感谢您的支持，祝您一路平安！' }] : [],
  }))
}

function makeStation(area: Area): Station {
  const id = Number(area.record.id)
  const draw = dice(`station ${id}`)
  // Without `charging` the list of guns is empty. Then `types` is empty too, so the record gets no
  // `chargingStationInfo` and no rule costs.
  const guns = (area.charging?.connectors ?? []).map(({ connectorId, status, power }): Sent<StationGun> => {
    return {
      pileGunCode: connectorId,
      pileType: pileType(Number(power)),
      status: gunStates[Number(status)],
      totalPower: power,
    }
  })
  const comments = commentsOf(area)
  // Keeps what follows 到: from 乌鲁木齐到霍尔果斯方向 remains 霍尔果斯方向. A direction without that character
  // stays whole.
  const direction = area.record.rowDirection?.replace(/^.*到/, '')
  // The types that occur, without repeats. Each one gets a full set of the five periods below, so
  // guns of two types lead to ten rule costs.
  const types = [...new Set(guns.map(gun => Number(gun.pileType)))]
  return {
    area,
    guns,
    comments,
    record: {
      id,
      name: `${area.site.name}（${direction}）综合能源站`,
      pics: picture('area', `${area.site.name}${area.code.at(-1)}2`),
      star: draw.between(380, 500) / 100,
      address: `${area.site.town.city}${area.record.roadSection}${direction}`,
      lat: area.position?.lat,
      lng: area.position?.lng,
      phone: hotline,
      prices: area.record.config?.isOilStation ? fuels : [],
      stationWechatOfficeList: [
        { id: 1, titleurl: 'station/reduction.png', content: '加油满200元减10元，每日限一次' },
        { id: 2, titleurl: 'station/member.png', content: '会员充电服务费低至五折' },
      ],
      chargingStationInfo: guns.length
        ? { id: 40000 + id, stopExplain: '充电期间免费停车，充满后请在15分钟内驶离', pileInfoDto: pileCounts(guns) }
        : undefined,
      stationRuleCost: types.flatMap(type =>
        periods.map(({ from, unitPrice, serviceCharge }, index) => ({
          pileType: type,
          startTime: timeOfDay(from),
          endTime: timeOfDay(endOf(index)),
          unitPrice,
          serviceCharge,
        })),
      ),
      chargingDiscountList: [
        { startTime: timeOfDay(0), endTime: timeOfDay(8), discount: 0.2 },
        { startTime: timeOfDay(18), endTime: timeOfDay(23), discount: 0.8 },
        { startTime: timeOfDay(23), endTime: '2024-01-01 23:59:59', discount: '0.1' },
      ],
    },
  }
}

/** Each service area with fuel or chargers has one energy station, which has the same id as the area. */
export const energyStations = areas
  .filter(({ record, charging }) => charging || record.config?.isOilStation)
  .map(makeStation)
