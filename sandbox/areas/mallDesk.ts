import dayjs from 'dayjs'
import { action, appPage } from '../control'
import { Refusal } from '../kit'
import { isMall, learn, linesOf, type MallOrder, place } from '../mall/orders'
import { priced } from '../mall/prices'
import { goodsNamed, partsOf, PRESALE, priceFor } from '../mall/stock'
import { memberOf } from '../members'
import { orders, outcomes } from '../orders'

function newest(isWanted: (order: MallOrder) => unknown): MallOrder {
  const found = orders.filter(isMall).find(isWanted)
  if (!found) throw new Refusal('There is no such order.')
  return found
}
const isUnpaid = ({ state }: MallOrder) => state === 'unpaid'

const cashier = ({ orderno }: MallOrder, payMethodType = 'orderList') =>
  appPage('pagesMall/view/order/pay', { paySn: orderno, payMethodType })

action('Mall orders', 'openCashier', 'The cashier of the newest unpaid order', () => cashier(newest(isUnpaid)))

function memberWith(phone: string) {
  const found = memberOf(phone)
  if (!found) throw new Refusal('There is no such member.')
  return found
}

action(
  'Mall orders',
  'newMallOrder',
  'A new order that is to be paid',
  ({ phone = '13800000001', names = ['精河枸杞', '便携充气泵'], payMethodType }) => {
    const owner = memberWith(phone)
    const lines = (names as string[]).map(name => {
      const goods = goodsNamed(name)
      const product = goods.products[0]!
      return { goods, product, price: priceFor(product, owner), number: 1 }
    })
    const bill = priced(owner, lines, { shops: new Map() })
    return cashier(place(owner, { type: 1, bill, notes: new Map(), reserve: [] }), payMethodType)
  },
)

action('Mall orders', 'changeAddress', 'Another address for the newest order', () => {
  const { address, parentSn } = newest(({ state, details }) => state !== 'closed' && details.address).details
  const sourceOrderAddress = [address!.detailAddress, address!.dealMobile].join()
  return appPage('pagesMall/view/address/list', { source: 2, orderSn: parentSn, sourceOrderAddress })
})

/** An order of the presale, with its deposit already paid. */
function paidDeposit(phone: string): MallOrder {
  const owner = memberWith(phone)
  const goods = goodsNamed('车载冰箱')
  const product = goods.products[0]!
  const price = priceFor(product, owner)
  const deposit = partsOf(goods, price)!
  const line = { goods, product, price, due: deposit.first, number: 1 }
  const bill = priced(owner, [line], { shops: new Map(), isDeposit: true })
  const order = place(owner, { type: PRESALE, bill, deposit, notes: new Map(), reserve: [] })
  outcomes.paid(order)
  learn(order)
  return order
}

action('Mall orders', 'openBalance', 'The balance of a deposit can be paid', ({ phone = '13800000001' }) => {
  const waits = ({ owner, state, details }: MallOrder) =>
    owner.phone === phone && state === 'unpaid' && !!details.deposit?.paid
  const order = orders.filter(isMall).find(waits) ?? paidDeposit(phone)
  order.details.deposit!.opens = dayjs().format('YYYY-MM-DD HH:mm:ss')
  const { goods, product, number } = linesOf(order)[0]!
  const { orderSn } = order.details.parts[0]!
  const query = { goodsId: goods.id, productId: product.id, numbers: number, ifcart: 2, orderSn }
  return appPage('pagesMall/view/order/confirmOrder', query)
})
