/*
 * Lists the mall's coupons and lets a member claim them. The handlers filter the shared `issues`
 * and page them, then describe them with `stateOf`, which depends on who asks; the member's own
 * coupons come from `couponsOf` instead. Offers can be seen by a visitor, while the member's list
 * and a claim go through `mallMember`. `receiveMallCoupon` is the one handler that calls `claim`.
 */
import { getCouponOffers, getMallCoupons, getStoreCoupons, receiveMallCoupon } from '@/api/mallApi'
import type { OfferedCoupon, Sent } from '@/types'
import { mallPage, on, Refusal } from '../kit'
import { categories } from '../mall/categories'
import {
  claim,
  couponsOf,
  goneOf,
  hasClaimed,
  type Issue,
  issues,
  kinds,
  left,
  scopeOf,
  season,
  thresholdOf,
  UNUSED,
  wallet,
} from '../mall/coupons'
import type { Member } from '../members'
import { mallMember, mallVisitor } from './mall'

const [OPEN, TAKEN, GONE] = [1, 2, 3]
/**
 * Claimed comes first, so a member who got the last coupon sees it as taken and not as gone.
 */
const stateOf = (issue: Issue, member?: Member) => (hasClaimed(member, issue) ? TAKEN : left(issue) ? OPEN : GONE)

const offered = (issue: Issue, member?: Member): Sent<OfferedCoupon> => ({
  couponId: issue.id,
  couponType: issue.kind,
  couponTypeValue: kinds[issue.kind],
  publishValue: issue.value,
  couponContent: thresholdOf(issue),
  effectiveStart: season().start,
  effectiveEnd: season().end,
  receivedState: stateOf(issue, member),
  robbedRate: goneOf(issue),
  description: issue.rules,
  useState: issue.goods || issue.categories ? 2 : 1,
})

on(getMallCoupons, call => {
  const { useState = UNUSED } = call.data
  // The state may arrive as text, so it becomes a number before the strict comparison.
  const found = couponsOf(mallMember(call)).filter(({ state }) => state === Number(useState))
  return mallPage(found.map(wallet), call.data)
})

on(getCouponOffers, call => {
  const { isSelected, categoryId } = call.data
  const category = categories.find(({ id }) => String(id) === String(categoryId))
  const inner = category?.children.map(({ name }) => name) ?? []
  // The three conditions hold together. A shop's coupon shows here only if it is selected. A
  // coupon fits a top category if it names one of that category's direct children, so one without
  // categories drops out as soon as a known category is asked for. An unknown `categoryId` doesn't
  // filter.
  const found = issues.filter(
    ({ selected, categories = [], shop }) =>
      (!shop || selected) &&
      (String(isSelected) !== 'true' || selected) &&
      (!category || categories.some(name => inner.includes(name))),
  )
  // Paging comes first, so the member's state is worked out just for the coupons on the page.
  const { list, pagination } = mallPage(found, call.data)
  return {
    categoryList: categories.slice(0, 4).map(({ id, name }) => ({ categoryId: id, categoryName: name })),
    couponList: list.map(issue => offered(issue, mallVisitor(call))),
    pagination,
  }
})

on(getStoreCoupons, call => {
  const found = issues.filter(({ shop }) => String(shop?.id) === String(call.data.storeId))
  const { list, pagination } = mallPage(found, call.data)
  // The received number is derived from what remains: of 100 coupons with 30 left, 70 are
  // received.
  return {
    pagination,
    list: list.map(issue => ({
      couponId: issue.id,
      couponName: issue.name,
      couponType: issue.kind,
      couponTypeValue: kinds[issue.kind],
      couponContent: thresholdOf(issue),
      description: issue.rules,
      publishValue: String(issue.value),
      randomMax: issue.value,
      publishStartTime: season().start,
      publishEndTime: season().end,
      effectiveStart: season().start,
      effectiveEnd: season().end,
      isReceive: stateOf(issue, mallVisitor(call)),
      useTypeValue: scopeOf(issue),
      publishNum: issue.number,
      receivedNum: issue.number - left(issue),
      per: goneOf(issue),
      receivePercent: goneOf(issue),
    })),
  }
})

on(receiveMallCoupon, call => {
  const who = mallMember(call)
  const issue = issues.find(({ id }) => String(id) === String(call.data.couponId))
  if (!issue) throw new Refusal('优惠券不存在', 255)
  // This check stands before the one for the remaining number, so a member who has the coupon is
  // told so even when none are left.
  if (hasClaimed(who, issue)) throw new Refusal('您已领取过该优惠券', 255)
  if (!left(issue)) throw new Refusal('优惠券已抢完', 255)
  // The value comes from the member's own claim and replaces the issue's value, because it follows
  // the spread.
  return { ...offered(issue, who), publishValue: claim(who, issue).value }
})
