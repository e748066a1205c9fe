/*
 * Answers the app's requests about charging stations, from details, comments and banners to guns
 * and membership. Details, extras and comments find their station through `stationOf`, which
 * refuses an unknown number. Guns are looked up by a different number, that of
 * `chargingStationInfo`, and there an unknown one gives an empty list instead of a refusal.
 */
import { getBannerByCard, getStationAddData, getStationComments, getStationDetail } from '@/api/appApi'
import { getIsMembershipAndActivity, getStationGunList } from '@/api/chargeApi'
import type { Sent, StationAddData, StationBanner } from '@/types'
import { appPage, link } from '../control'
import { on, page, picture, Refusal } from '../kit'
import { memberOfToken } from '../members'
import { energyStations } from '../network/energyStations'
import { kilometres, positionIn } from '../network/geometry'
import { commentsOn } from './stationOrders'

/**
 * Returns a copy with a new list of comments, those from `commentsOn` first, so the shared station
 * doesn't grow with each request.
 */
function stationOf(id: unknown) {
  const station = energyStations.find(({ record }) => record.id === Number(id))
  if (!station) throw new Refusal('站点不存在')
  return { ...station, comments: [...commentsOn(station), ...station.comments] }
}

const banners = (origin: string): Sent<StationBanner>[] => [
  { bannerpic: picture('banner', '会员充电日'), type: '1', bannerurl: '/pagesLz/servicearea/chargingList' },
  {
    bannerpic: picture('banner', '加油满减'),
    type: 2,
    bannerurl: `${origin}/download/privacy-paidMember.html?from=banner&page=1`,
  },
  { bannerpic: picture('banner', '道路救援'), type: 3, bannerurl: '/pages/index/index', appId: 'wx-rescue' },
  { bannerpic: picture('banner', '一路平安'), type: 0, bannerurl: '111' },
]

const extras: Sent<StationAddData> = {
  lable: [
    { lableurl: 'station/parking.png', name: '免费停车' },
    { lableurl: 'station/allday.png', name: '24小时营业' },
  ],
  notice: { context: '冬季充电请提前预热电池；站内提供免费热水。' },
}

// The details carry only the first three comments but the count of all. The distance is in whole
// metres, 1.234 km giving 1234, and needs both the caller's position and the area's.
on(getStationDetail, ({ data }) => {
  const { area, record, comments } = stationOf(data.stationid)
  const from = positionIn(data)
  return {
    ...record,
    comments: comments.slice(0, 3),
    totalComments: comments.length,
    distance: from && area.position && Math.round(1000 * kilometres(from, area.position)),
  }
})

on(getStationAddData, ({ data }) => (stationOf(data.stationid).area.complete ? extras : {}))

on(getBannerByCard, ({ origin }) => banners(origin))

on(getStationComments, ({ data }) => page(stationOf(data.stationid).comments, data))

on(
  getStationGunList,
  ({ data }) =>
    energyStations.find(({ record }) => record.chargingStationInfo?.id === Number(data.stationId))?.guns ?? [],
)

/** Only internal members (`isInsideUser`) have the charging membership. */
on(getIsMembershipAndActivity, ({ headers }) => ({
  isMembershipAndActivity: true,
  isMembership: Boolean(memberOfToken(headers.token)?.isInsideUser),
}))

/**
 * A station in a complete area is chosen because only such stations get the `extras`.
 */
const { record } = energyStations.find(({ area }) => area.complete)!
link('Service areas', 'An energy station', appPage('pagesExtras/station/detail', { id: record.id }))
