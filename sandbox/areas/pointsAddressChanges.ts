/*
 * Lets a member ask for another delivery address for a points order, and lets the tester play the
 * shop that decides about it. The request is kept in the order itself, as a state and a proposed
 * address beside the current one. Two actions then settle the newest waiting request, and the
 * current address is replaced only if the shop agrees.
 */
import { updateOnlineDistribautionOrderAddress } from '@/api/shopApi'
import { action, appPage } from '../control'
import { on, Refusal } from '../kit'
import { type Order, orders } from '../orders'
import { findAddress } from './addresses'
import { shopAddress } from './pointsAddresses'
import { named } from './pointsOrders'

/**
 * An order without a request has no `addressChange` at all. As a waiting one is 0, compare with
 * these constants instead of testing for truth.
 */
const [ASKED, AGREED, REFUSED] = [0, 1, 2] as const

on(updateOnlineDistribautionOrderAddress, call => {
  const { state, details } = named(call)
  // A parcel ends the chance to change the address, even while the order is still `paid`. A
  // refused request passes all three checks, so the member may ask again.
  if (state !== 'paid' || details.parcel) throw new Refusal('商品已发货，无法修改地址')
  if (details.addressChange === ASKED) throw new Refusal('地址修改申请审核中')
  if (details.addressChange === AGREED) throw new Refusal('每个订单只能修改一次地址')
  Object.assign(details, { addressChange: ASKED, newAddress: shopAddress(findAddress(call, call.data.addressId)) })
})

/** Agrees to another address or refuses it, for the newest order with such a request. */
function decide(answer: typeof AGREED | typeof REFUSED): string {
  // Takes the first match, so "newest" rests on `orders` having the newest first.
  const order = orders.find(
    (one): one is Order<'goods'> => one.kind === 'goods' && (one as Order<'goods'>).details.addressChange === ASKED,
  )
  if (!order) throw new Refusal('Nobody waits for another address.')
  const { details } = order
  details.addressChange = answer
  if (answer === AGREED) details.address = details.newAddress
  return appPage('pagesShop/order/list', { orderType: 2 })
}

action('Points shop', 'agreeToAddress', 'The shop agrees to the newest change of an address', () => decide(AGREED))
action('Points shop', 'refuseAddress', 'The shop refuses it', () => decide(REFUSED))
