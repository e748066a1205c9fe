import { getMallOrders } from '@/api/mallApi'
import type { MallOrderLine, MallOrderSummary, Sent } from '@/types'
import { roundMoney } from '@/utils/money'
import { type Call, mallPage, on } from '../kit'
import { amountOf, isMall, type MallOrder, type Part, type SoldLine } from '../mall/orders'
import { COURIER } from '../mall/shops'
import { isReady } from '../mall/submissions'
import { lookAfter, orders } from '../orders'
import { mallMember } from './mall'

const [CANCELLED, TO_PAY, TO_SHIP, SHIPPED, PARTLY_SHIPPED, COMPLETED] = [0, 10, 20, 30, 31, 40]
const states: Record<number, [text: string, colour: string]> = {
  [CANCELLED]: ['已取消', '#999999'],
  [TO_PAY]: ['待付款', '#FF5034'],
  [TO_SHIP]: ['待发货', '#FF5034'],
  [SHIPPED]: ['待收货', '#FF5034'],
  [PARTLY_SHIPPED]: ['部分发货', '#FF5034'],
  [COMPLETED]: ['已完成', '#333333'],
}

const isOver = ({ state }: MallOrder) => state === 'closed' || state === 'refunded'
export const stateOf = (order: MallOrder, { stage }: Part) =>
  isOver(order) ? CANCELLED : order.details.isKnown ? stage : TO_PAY

const lineRecord = ({ goods, product, number, price, gift }: SoldLine): Sent<MallOrderLine> => ({
  goodsId: goods.id,
  productId: product.id,
  productImage: product.pictures[0],
  goodsName: gift ?? goods.name,
  specValues: gift ? '' : product.values.join(' '),
  isGift: gift ? 1 : 0,
  productShowPrice: price,
  productNum: number,
})

/** An entry of the list: an order of one shop, or several that are still to be paid together. */
interface Entry {
  order: MallOrder
  parts: Part[]
}

const [DEPOSIT, BALANCE] = [101, 102]

function summary({ order, parts }: Entry): Sent<MallOrderSummary> {
  const { parentSn, address, type, deposit, placeOrderSn, isKnown } = order.details
  const [first] = parts as [Part]
  const isAlone = parts.length === 1
  const lines = parts.flatMap(({ lines }) => lines)
  const orderState = stateOf(order, first)
  const [orderStateValue, stateTipColor] = states[orderState]!
  return {
    orderSn: isAlone ? first.orderSn : parentSn,
    parentSn,
    paySn: order.orderno,
    ...{ orderState, orderStateValue, stateTipColor },
    orderType: type,
    orderSubState: deposit && (deposit.paid ? (isKnown ? BALANCE + 1 : BALANCE) : DEPOSIT),
    lockState: 0,
    isVirtualGoods: lines.every(({ goods }) => goods.virtual) ? 2 : 1,
    deliverMethod: parts.some(({ shop }) => shop.delivery === COURIER) ? COURIER : first.shop.delivery,
    evaluateState: 1,
    storeId: isAlone ? first.shop.id : 0,
    storeName: isAlone ? first.shop.name : parts.map(({ shop }) => shop.name).join('、'),
    shopType: first.shop.type,
    placeOrderSn,
    receiverAddress: address?.detailAddress,
    receiverMobile: address?.dealMobile,
    goodsNum: lines.reduce((sum, { number, gift }) => sum + (gift ? 0 : number), 0),
    totalMoney: roundMoney(parts.reduce((sum, part) => sum + amountOf(part), 0)),
    orderProductListVOList: lines.map(lineRecord),
  }
}

/** What a member has ordered, the newest first. Paid, each shop's part is an order of its own. */
function entriesOf(call: Call): Entry[] {
  const owner = mallMember(call)
  const own = orders.filter(isMall).filter(order => order.owner === owner && isReady(order.orderno))
  own.forEach(lookAfter)
  return own.flatMap(order => {
    const { parts, isKnown } = order.details
    return isKnown ? parts.map(part => ({ order, parts: [part] })) : [{ order, parts }]
  })
}

on(getMallOrders, call => {
  const { orderState, evaluateState, keyword = '' } = call.data
  const found = entriesOf(call)
    .map(summary)
    .filter(
      entry =>
        (!orderState || String(entry.orderState) === String(orderState)) &&
        (!evaluateState || String(entry.evaluateState) === String(evaluateState)) &&
        [
          entry.orderSn,
          entry.storeName,
          ...(entry.orderProductListVOList ?? []).map(({ goodsName }) => goodsName),
        ].some(text => text?.includes(keyword)),
    )
  return mallPage(found, call.data)
})
