import { cancleNoPayOrderApi, getUserOrderPageApi, payOrderBaseApi } from '@/api/lzApi'
import type { CartLine } from '@/domain/cart'
import { findFoodOrder, isPaidFor, orderMaking, type FoodOrderView } from '@/domain/order'
import { RESULT_UNKNOWN } from '@/domain/pay'
import {
  AT_COUNTER,
  forgetPlaced,
  keepPlaced,
  lastPlaced,
  nextStep,
  orderOf,
  settlePlaced,
  type PlacedOrder,
} from '@/domain/pointsShop'
import { tellFailure, toast } from '@/platform/feedback'
import { leaveFor, pageUrl, type Pass, useBusy, useIsHere, useLateReturn } from '@/runtime'
import { timeNow } from '@/utils/dates'
import { ALREADY_SENT, failureText, isRefusal, lookUp, optional } from '@/utils/failures'

const PAID = 1

/** How the store reaches the member about the goods. */
export interface Contact {
  phone: string
  /** The phone number that the last payment was sent with. That payment may have succeeded. */
  sent?: string
}

/** Loads an order that a checkout has made. Rejects if the answer doesn't say in which state the order is. */
async function find({ created }: PlacedOrder): Promise<FoodOrderView> {
  const found = await lookUp(() => findFoodOrder(created.orderno)).catch(failure => {
    throw { msg: failureText(failure, RESULT_UNKNOWN) }
  })
  if (!found || Number.isNaN(found.status)) throw { msg: RESULT_UNKNOWN }
  return found
}

/**
 * True if the order isn't among the member's newest orders. The app then forgets it: an order that can't be loaded must
 * not keep the member from making another one.
 */
async function isGone({ created }: PlacedOrder): Promise<boolean> {
  const { data } = await lookUp(() => getUserOrderPageApi({ status: '', page: 1, limit: 20 }))
  return !!data?.records && !data.records.some(order => order?.orderno === created.orderno)
}

/** All checkouts share this, so that no second order starts if the member leaves one checkout and opens another. */
const { busy, run } = useBusy((_, work: () => Promise<void>) => work().catch(tellFailure))

/** Orders and pays for goods that the member collects at a store. First finds out what became of the last order. */
export function useOrder() {
  const isHere = useIsHere()
  const returnLate = useLateReturn()
  const make = orderMaking()

  async function create(order: PlacedOrder['order']): Promise<PlacedOrder['created']> {
    const created = await make(order)
    if (!created?.orderno) throw { msg: '下单失败，请重试' }
    return created as PlacedOrder['created'] // The line above makes sure of its number.
  }

  async function pay(placed: PlacedOrder, contact: Contact): Promise<void> {
    const { created, order } = placed
    const phoneNumber = (contact.sent = contact.phone)
    // Noted before the request goes out: if its answer gets lost, the next attempt must not pay a second time.
    keepPlaced({ ...placed, isPaying: true })
    try {
      const request = { ...created, params: order, source: 1, payName: AT_COUNTER, phoneNumber }
      await payOrderBaseApi(request)
    } catch (failure) {
      if (isRefusal(failure)) {
        keepPlaced(placed)
        throw failure
      }
      if (!isPaidFor(await find(placed))) throw { msg: RESULT_UNKNOWN }
    }
  }

  /** Takes the paid goods out of the cart and shows the order. If it can't be loaded, shows what the checkout knows. */
  async function showPaid(placed: PlacedOrder) {
    const { created, order } = placed
    settlePlaced(created.orderno)
    const found = await optional(find(placed))
    if (!isHere()) {
      returnLate()
      return toast('预约成功，可在订单中查看')
    }
    const data = {
      orderno: created.orderno,
      time: found?.createTime ?? timeNow().format('YYYY-MM-DD HH:mm:ss'),
      amount: found?.payAmount ?? order.payAmount,
      payIntegral: found?.payIntegral ?? order.payIntegral,
      orderType: found?.orderType,
      totalAmount: order.totalAmount,
      discount: found?.discount ?? 0,
      storeDiscount: found?.storeDiscount ?? 0,
      memberName: found?.member,
      status: found?.status ?? PAID,
    }
    await leaveFor(pageUrl('pagesShop/menu/success', { data: JSON.stringify(data) }))
  }

  /** Finds out what became of the last order, and cancels or forgets it if need be. Gives the result of `nextStep`. */
  async function follow(placed: PlacedOrder, order: PlacedOrder['order']) {
    const found = await find(placed).catch(async failure => {
      if (!(await isGone(placed).catch(() => false))) throw failure
      return undefined
    })
    const step = nextStep(placed, order, found)
    if (step === 'cancel') await cancleNoPayOrderApi({ orderno: placed.created.orderno })
    if (step === 'tell') settlePlaced(placed.created.orderno)
    if (step === 'cancel' || step === 'create') forgetPlaced()
    return step
  }

  const order = (lines: CartLine[], contact: Contact, pass: Pass, purchase?: { seckillId?: string | number }) =>
    run(async () => {
      const wanted = orderOf(lines, purchase?.seckillId)
      const last = lastPlaced()
      const step = last ? await follow(last, wanted) : 'create'
      if (step === 'tell') return toast('上一笔订单已支付成功，请核对商品后再支付')
      if (!pass()) return
      const isThere = step === 'pay' || step === 'done'
      const known = isThere ? last! : { created: await create(wanted) }
      const placed = { ...known, order: wanted, isFromCart: !purchase }
      keepPlaced(placed)
      if (!pass()) return
      if (step !== 'done') await pay(placed, contact)
      else if (contact.sent && contact.sent !== contact.phone) toast(ALREADY_SENT)
      await showPaid(placed)
    })

  return { busy, order }
}
