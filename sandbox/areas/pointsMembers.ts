import { getMemberInfo } from '@/api/shopApi'
import { on, state } from '../kit'
import { card } from '../memberCard'
import { member, type Member } from '../members'
import { usableCoupons } from '../networkCoupons'
import { lookAfter, type Order, orders } from '../orders'
import { points } from '../points'

const accounts = state(() => ({
  /** The names under which members have an account with the points shop, by their ids. Whoever joins the app has none. */
  names: new Map([
    [1, '林晓路'],
    [2, '马天成'],
  ]),
}))

function deliveriesOf(owner: Member) {
  const found = orders.filter((order): order is Order<'goods'> => order.kind === 'goods' && order.owner === owner)
  found.forEach(lookAfter)
  return found.filter(({ details }) => !details.isPickedUp)
}

on(getMemberInfo, call => {
  const owner = member(call)
  const deliveries = deliveriesOf(owner)
  const linkName = accounts.names.get(owner.id)
  const account = linkName && { id: 66_000 + owner.id, head: owner.headImg, linkName, linkPhone: owner.phone }
  return {
    ...(account || {}),
    historyTotalPoints: points.balance(owner),
    presentBalance: card.balance(owner).toFixed(2),
    couponNum: usableCoupons(owner).length,
    orderOnlinedistributionNotPayNumber: deliveries.filter(({ state }) => state === 'unpaid').length,
    orderOnlinedistributionPayNumber: deliveries.filter(({ state, details }) => state === 'paid' && !details.isDone)
      .length,
  }
})
