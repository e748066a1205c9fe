/*
 * Serves the benefit for lorry drivers: its description, whether the member can still claim it,
 * and the claim itself. A claim needs a licence that was approved in the certification, works once
 * for each member, and puts three coupons into the member's network coupons. The partner stores in
 * the description are worked out once, from the stores with a meal for drivers.
 */
import dayjs from 'dayjs'
import { addBenefitsRecordApi, getBenefitsDetailApi } from '@/api/lzApi'
import { driversBenefit } from '@/settings'
import { action } from '../control'
import { on, Refusal, state } from '../kit'
import { member, memberOfToken } from '../members'
import { stores } from '../network/stores'
import { addNetworkCoupon, AMOUNT, SERVICE } from '../networkCoupons'
import { licences } from './member'

const benefit = {
  id: 925,
  remark: '· 淋浴券 1 张，每日可用<br>· 司机套餐立减 <b>10</b> 元<br>· 便民维修工时费 8 折',
  description:
    '<p><b>领取</b>：认证货车司机每人可领取一次，领取后 30 天内有效。</p>' +
    '<p><b>使用</b>：在合作门店出示会员码，由店员核销；每天限用一次，不与其他优惠同享。</p>',
}

const coupons = [
  { name: '淋浴券', type: SERVICE, value: 0 },
  { name: '司机套餐立减10元', type: AMOUNT, value: 10 },
  { name: '便民维修工时费8折券', type: SERVICE, value: 0 },
]

const claims = state(() => ({
  members: new Set<number>(),
  hours: { startTime: '00:00:00', endTime: '23:59:59' },
}))

// Changes only the hours that the details report as `nextTime`.
action('Maps', 'closeClaims', "Open the drivers' benefit only in an hour from now", () => {
  const inHours = (hours: number) => dayjs().add(hours, 'hour').format('HH:mm:ss')
  claims.hours = { startTime: inHours(1), endTime: inHours(2) }
})

const partners = stores.filter(({ driverMeal }) => driverMeal)
/**
 * The same site can occur with many stores, so sites and store names are each reduced to distinct
 * ones. Only the first 12 sites are listed.
 */
const partnerAreas = [...new Set(partners.map(({ area }) => area.site))].slice(0, 12).map(site => ({
  serviceAreaName: `${site.name}服务区`,
  stores: [...new Set(partners.filter(({ area }) => area.site === site).map(({ record }) => record.storeName))].map(
    name => ({ name }),
  ),
}))

on(getBenefitsDetailApi, ({ data, headers }) => {
  if (data.benefitsIdent !== driversBenefit) throw new Refusal('权益不存在')
  // The details can be read without signing in: with no member, the lookup uses 0 and the benefit
  // shows as not yet claimed.
  const claimed = claims.members.has(memberOfToken(headers.token)?.id ?? 0)
  return { ...benefit, existReceive: !claimed, nextTime: claims.hours, stores: partnerAreas }
})

on(addBenefitsRecordApi, call => {
  const owner = member(call)
  const { id } = owner
  if (Number(call.data.benefitsId) !== benefit.id) throw new Refusal('权益不存在')
  // 2 is the state that the approval in `certification.ts` sets. A member without a licence gives
  // NaN and is refused as well.
  if (Number(licences[id]?.isTruckRights) !== 2) throw new Refusal('请先完成货车司机认证')
  if (claims.members.has(id)) throw new Refusal('您已领取过该权益')
  claims.members.add(id)
  for (const coupon of coupons) addNetworkCoupon(owner, coupon)
})
