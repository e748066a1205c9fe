import dayjs from 'dayjs'
import { cancleNoPayOrderApi, createBaseOrderApi, getUserOrderPageApi, payOrderBaseApi } from '@/api/lzApi'
import { cartTotals, lineTotals, type CartLine } from '@/domain/cart'
import { findFoodOrder, isPaidFor, readFoodOrder, type FoodOrderView } from '@/domain/order'
import { RESULT_UNKNOWN } from '@/domain/pay'
import { dropPurchase, pointsCart } from '@/domain/pointsShop'
import { tellFailure, toast } from '@/platform/feedback'
import { getStorage, removeStorage, setStorage } from '@/platform/storage'
import { leaveFor, pageUrl, useIsHere } from '@/runtime'
import { useRootStore } from '@/store'
import { useBusy } from '@/utils/busy'
import { appEvents } from '@/utils/events'
import { failureText, isLost } from '@/utils/failures'
import { num, type Readable } from '@/utils/values'

const payName = '线下支付'
const PAID = 1

/** The order of some lines of one store, as the back end takes it. */
const orderOf = (lines: CartLine[], seckillId?: string | number) => ({
  storeId: lines[0]!.store.id,
  ...cartTotals(lines),
  payName,
  seckillId,
  goodsInfo: lines.map(line => {
    const { id, goodsCode, goodsName, img, thirdCode = '' } = line.goods
    return { id, goodsCode, goodsName, img, thirdCode, payType: line.payType, number: line.number, ...lineTotals(line) }
  }),
})

type Order = ReturnType<typeof orderOf>

/** An order of which it isn't known yet that it is paid, or that it never will be. */
interface Placed {
  member: unknown
  created: { orderno?: string }
  order: Order
  /** Its goods wait in the cart until then. */
  isFromCart: boolean
  isSettled?: boolean
}

/** The last order. It outlives the page and the app's start, so that nobody orders anew what has been paid. */
const KEY = 'pointsOrder'

/** An order whose creation had no answer. The back end may know it nevertheless. */
let unanswered: Omit<Placed, 'created'> | undefined

/** Settles with the last pay request, also with that of a checkout which has been left meanwhile. */
let payment: Promise<unknown> = Promise.resolve()

function lastPlaced(): Placed | undefined {
  const placed = getStorage<Placed>(KEY)
  return placed?.member === useRootStore().vuex_user.id ? placed : undefined
}

/** Keeps an order in mind to go on with it, unless another one is still to be settled. */
function keepForLater(placed: Placed) {
  if (lastPlaced()?.isSettled ?? true) setStorage(KEY, placed)
}

const isSame = (one: Order, other: Order) => JSON.stringify(one) === JSON.stringify(other)
const haveGoodsInCommon = (one: Order, other: Order) =>
  one.goodsInfo.some(({ id, payType }) => other.goodsInfo.some(line => line.id === id && line.payType === payType))

/** An answer that doesn't say how the order stands is no answer. */
async function find({ created }: Placed): Promise<FoodOrderView> {
  const found = await findFoodOrder(created.orderno).catch(failure => {
    throw { msg: failureText(failure, RESULT_UNKNOWN) }
  })
  if (!found || Number.isNaN(found.status)) throw { msg: RESULT_UNKNOWN }
  return found
}

const findNewest = async () => (await getUserOrderPageApi({ status: '', page: 1, limit: 20 })).data?.records

/** Whether the back end knows nothing of an order, which would otherwise stand in the way of all others. */
async function isGone({ created }: Placed): Promise<boolean> {
  const newest = await findNewest()
  return !!newest && !newest.some(order => order?.orderno === created.orderno)
}

type Line = Partial<Record<'id' | 'number' | 'payIntegral' | 'payAmount', Readable>>
/** What tells an order from others, whether it is about to be made or was found. */
const traits = (storeId: Readable, lines: Line[]) =>
  [storeId, ...lines.map(line => [line.id, num(line.number), num(line.payIntegral), num(line.payAmount)])].join()

/** Finds the order whose creation had no answer, so that it is gone on with or closed like any other. */
async function recall() {
  if (!unanswered) return
  const { storeId, goodsInfo } = unanswered.order
  const newest = (await findNewest())?.map(readFoodOrder)
  const found = newest?.find(
    ({ isUnpaid, ...order }) => isUnpaid && traits(order.storeId, order.goods) === traits(storeId, goodsInfo),
  )
  if (found) keepForLater({ ...unanswered, created: { orderno: found.orderno } })
  unanswered = undefined
}

/** Orders goods for collection and pays for them, once. */
export function useOrder() {
  const isHere = useIsHere()
  /** Whatever was settled before this checkout has opened is no answer to it. */
  const former = getStorage<Placed>(KEY)

  /** Lets go of what has been paid, once. */
  function settle(placed: Placed) {
    const { created, order, isFromCart } = placed
    const last = lastPlaced()
    if (last?.created.orderno !== created.orderno || last?.isSettled) return
    setStorage(KEY, { ...placed, isSettled: true })
    if (isFromCart) return pointsCart.forget(order.goodsInfo)
    dropPurchase(order.goodsInfo)
    appEvents.emit('pointsPurchase', order.goodsInfo)
  }

  /** What the back end doesn't say of the order is what it was made with. */
  async function showPaid({ created, order }: Placed, found?: FoodOrderView) {
    if (!isHere()) return toast('预约成功，可在订单中查看')
    const data = {
      orderno: created.orderno,
      time: found?.createTime ?? dayjs().format('YYYY-MM-DD HH:mm:ss'),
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

  /** Finds out about the last order before there is another one. It is gone on with where it is the same one. */
  async function resume(order: Order): Promise<{ placed?: Placed; isDone?: boolean }> {
    const placed = lastPlaced()
    if (!placed || (former?.isSettled && former.created.orderno === placed.created.orderno)) return {}
    const found = await find(placed).catch(async failure => {
      if (!(await isGone(placed).catch(() => false))) throw failure
    })
    if (found && isPaidFor(found)) {
      settle(placed)
      if (!haveGoodsInCommon(placed.order, order)) return {}
      await showPaid(placed, found)
      return { isDone: true }
    }
    if (found?.isUnpaid && isSame(placed.order, order)) return { placed }
    // Its payment may still be on the way.
    if (found?.isUnpaid) await cancleNoPayOrderApi({ orderno: found.orderno })
    removeStorage(KEY)
    return {}
  }

  async function create(order: Order, isFromCart: boolean): Promise<Placed> {
    const placed = { member: useRootStore().vuex_user.id, order, isFromCart }
    const { data: created } = await createBaseOrderApi(order).catch(failure => {
      if (isLost(failure)) unanswered = placed
      throw failure
    })
    if (!created?.orderno) throw { msg: '下单失败，请重试' }
    return { ...placed, created }
  }

  /** Gives the order where the answer got lost and had to be asked for. */
  async function pay(placed: Placed, phoneNumber: string): Promise<FoodOrderView | undefined> {
    const { created, order } = placed
    const answer = payOrderBaseApi({ ...created, params: order, source: 1, payName, phoneNumber })
    payment = answer.catch(() => {})
    try {
      await answer
    } catch (failure) {
      if (failureText(failure)) throw failure
      const found = await find(placed)
      if (isPaidFor(found)) return found
      throw { msg: '支付失败，请重新支付！' }
    }
  }

  return useBusy(async (lines: CartLine[], phoneNumber: string, purchase?: { seckillId?: string | number }) => {
    const order = orderOf(lines, purchase?.seckillId)
    try {
      await payment
      await recall().catch(error => console.error('查询订单失败:', error))
      const { placed, isDone } = await resume(order)
      if (isDone || !isHere()) return
      const current = placed ?? (await create(order, !purchase))
      if (!isHere()) return keepForLater(current)
      setStorage(KEY, current)
      const found = await pay(current, phoneNumber)
      settle(current)
      await showPaid(current, found ?? (await find(current).catch(() => undefined)))
    } catch (failure) {
      tellFailure(failure)
    }
  })
}
