/*
 * Offers a tester actions that play the part of the shop, the mall or time itself, so that orders
 * and after-sales reach a wanted stage. An action picks its target with `newest`, `partToSend` or
 * `afterSale`, mostly by an optional phone or number, changes it through the same mall functions
 * that hold the rules, and returns a page to open or a text to show. A target that isn't found
 * ends in a `Refusal`. Orders made here skip the checkout and go straight to `priced` and `place`.
 */
import { roundMoney } from '@/utils/money'
import { action, appPage } from '../control'
import { type Call, Refusal } from '../kit'
import {
  type AfterSale,
  afterSales,
  agree,
  AGREED,
  RETURNED,
  refuse,
  REVIEWED,
  sendBack,
  WAITING,
} from '../mall/afterSales'
import {
  amountOf,
  complete,
  isMall,
  linesOf,
  type MallOrder,
  type Part,
  PARTLY_SHIPPED,
  SHIPPED,
  TO_SHIP,
} from '../mall/orders'
import { learn, payFromPurse } from '../mall/payments'
import { place } from '../mall/placing'
import { pieces, priced, type Wanted } from '../mall/prices'
import { couriers, openOf, ship } from '../mall/shipping'
import { PICK_UP } from '../mall/shops'
import { partsOf, PRESALE } from '../mall/stock'
import { type Member, memberOf } from '../members'
import { orders, outcomes } from '../orders'
import { timeText } from '../times'
import { mallAddressesOf } from './addresses'

type Data = Call['data']

/**
 * Without a phone, a fixed member acts; a phone that belongs to nobody is refused.
 */
function who({ phone = '13800000001' }: Data): Member {
  const found = memberOf(phone)
  if (!found) throw new Refusal('There is no such member.')
  return found
}

/** The newest order that fits; `phone` leaves only those of one member. */
function newest({ phone }: Data, isWanted: (order: MallOrder) => boolean): MallOrder {
  // `find` takes the first match, so this relies on `orders` being kept with the newest first.
  const found = orders.filter(isMall).find(order => (!phone || order.owner.phone === phone) && isWanted(order))
  if (!found) throw new Refusal('There is no such order.')
  return found
}

/**
 * The stage alone isn't enough: at least one line must still have pieces to send.
 */
const isToBeSent = ({ stage, lines }: Part) => (stage === TO_SHIP || stage === PARTLY_SHIPPED) && lines.some(openOf)

/** A shop's order that is still to be sent: the one with that number, or the newest. */
function partToSend(data: Data): Part {
  const isWanted = (part: Part) => isToBeSent(part) && (!data.orderSn || part.orderSn === data.orderSn)
  // The same test finds the order first and then the part in it, which is why the `!` below holds.
  // An order that isn't known yet is passed over even if its parts fit.
  const { details } = newest(data, ({ details }) => !!details.isKnown && details.parts.some(isWanted))
  return details.parts.find(isWanted)!
}

const isUnpaid = ({ state }: MallOrder) => state === 'unpaid'

const cashier = ({ orderno }: MallOrder, payMethodType = 'orderList') =>
  appPage('pagesMall/view/order/pay', { paySn: orderno, payMethodType })

action('Mall orders', 'openCashier', 'The cashier of the newest unpaid order', data => cashier(newest(data, isUnpaid)))

function newOrder(owner: Member, lines: Wanted[]): MallOrder {
  // The empty map means that no coupons are chosen, so the bill carries the plain prices for this
  // member.
  const bill = priced(owner, lines, { shops: new Map() })
  return place(owner, { type: 1, bill, address: mallAddressesOf(owner)[0], notes: new Map(), reserve: [] })
}

action('Mall orders', 'newMallOrder', 'A new order that is to be paid', data => {
  const { names = ['精河枸杞', '便携充气泵'], payMethodType } = data
  const owner = who(data)
  // `names` must be names of goods that `pieces` can find; each of them becomes one line of the
  // same order.
  const lines = (names as string[]).map(name => pieces(owner, name))
  return cashier(newOrder(owner, lines), payMethodType)
})

action('Mall orders', 'changeAddress', 'Another address for the newest order', data => {
  // The first part stands for the order. Without an address there, as with goods that aren't
  // brought, there is nothing to change.
  const isSent = ({ state, details }: MallOrder) => state !== 'closed' && !!details.parts[0]!.address
  const { address, orderSn } = newest(data, isSent).details.parts[0]!
  // The page gets the present address as one text, the detail and the phone number joined by a
  // comma.
  const sourceOrderAddress = [address!.detailAddress, address!.dealMobile].join()
  return appPage('pagesMall/view/address/list', { source: 2, orderSn, sourceOrderAddress })
})

action('Mall orders', 'changePrice', 'The shop takes ￥10 off the newest unpaid order', data => {
  const order = newest(data, isUnpaid)
  const [part] = order.details.parts as [Part]
  // `amount` is the new total, not the discount: an order of 50 with an `amount` of 42 is lowered
  // by 8. Without it, 10 is taken off.
  const by = data.amount === undefined ? 10 : roundMoney(order.amount - data.amount)
  // The whole reduction is booked on the first part, so that part's amount is the limit, not the
  // order's.
  if (by > amountOf(part)) throw new Refusal('It costs less than that.')
  // The part and the order change by the same sum and have to stay in step. `lowered` adds up, so
  // two runs of 10 make 20.
  part.lowered = roundMoney(part.lowered + by)
  order.amount = roundMoney(order.amount - by)
  return `${order.title} costs ￥${order.amount}.`
})

action('Mall orders', 'shipOrder', 'The shop sends all of the newest order', data => {
  const part = partToSend(data)
  ship(part)
  return part.orderSn
})

action('Mall orders', 'shipPart', 'The shop sends one piece of it', data => {
  const part = partToSend(data)
  // Sends one piece of the first line that is still open. As `partToSend` also accepts partly
  // shipped parts, running this again sends the next piece, until no line is open.
  ship(part, { pieces: [[part.lines.find(openOf)!, 1]] })
  return part.orderSn
})

action('Mall orders', 'handOverAtShop', 'The shop hands over the newest order that a member collects', data => {
  // Only parts that the member collects wait here, and they do so in the stage `SHIPPED`.
  const waits = ({ stage, delivery, orderSn }: Part) =>
    stage === SHIPPED && delivery === PICK_UP && (!data.orderSn || orderSn === data.orderSn)
  const part = newest(data, ({ details }) => details.parts.some(waits)).details.parts.find(waits)!
  complete(part)
  return part.orderSn
})

const afterSale = ({ afsSn, phone }: Data, ...stages: AfterSale['stage'][]): AfterSale => {
  // With an `afsSn` the number alone counts and the stage isn't looked at; without it, the first
  // after-sale in one of the given stages is taken. The phone narrows both cases.
  const found = afterSales.find(
    one => (afsSn ? one.sn === afsSn : stages.includes(one.stage)) && (!phone || one.order.owner.phone === phone),
  )
  if (!found) throw new Refusal('There is no such after-sale.')
  return found
}

action('After-sales', 'agreeToReturn', 'The shop agrees to the newest after-sale', data => {
  const one = afterSale(data, WAITING)
  // `agree` is also what approves a reviewed refund and receives a return below. The stage in
  // which the after-sale is found makes the difference between these actions.
  agree(one)
  return one.sn
})
action('After-sales', 'approveRefund', 'The mall approves the newest large refund that a shop has agreed to', data => {
  const one = afterSale(data, REVIEWED)
  agree(one)
  return one.sn
})
// The reason is taken out of the data, and the rest still serves to find the after-sale.
action(
  'After-sales',
  'refuseReturn',
  'The shop refuses it',
  ({ reason = '商品不影响二次销售的照片不完整，请补充后重新申请', ...data }) => {
    const one = afterSale(data, WAITING)
    refuse(one, reason)
    return one.sn
  },
)
action('After-sales', 'receiveReturn', 'The shop receives the newest return', data => {
  const one = afterSale(data, RETURNED)
  agree(one)
  return one.sn
})
action('After-sales', 'sendReturn', 'A return that the shop has agreed to is sent', data => {
  const one = afterSale(data, AGREED)
  // Needs an after-sale that the shop has agreed to; `receiveReturn` then finds it once it is in
  // the stage `RETURNED`.
  sendBack(one, { courier: couriers[0]!.name, number: 'TS20260001', time: timeText() })
  return one.sn
})

/** An order of the presale, with its deposit already paid. */
function paidDeposit(owner: Member): MallOrder {
  const line = pieces(owner, '车载冰箱')
  const deposit = partsOf(line.goods, line.price)!
  // The line is priced with the first part due and `isDeposit` set, the same pair that the
  // checkout uses. The goods must have a price in two parts, or there would be no `deposit` to
  // read.
  const bill = priced(owner, [{ ...line, due: deposit.first }], { shops: new Map(), isDeposit: true })
  const address = mallAddressesOf(owner)[0]
  const order = place(owner, { type: PRESALE, bill, deposit, address, notes: new Map(), reserve: [] })
  outcomes.paid(order)
  learn(order)
  return order
}

action('Mall orders', 'openBalance', 'The balance of a deposit can be paid', data => {
  const owner = who(data)
  // The order stays 'unpaid' after its deposit is paid, so both conditions are needed to recognise
  // one that waits for its balance.
  const waits = (order: MallOrder) => order.owner === owner && order.state === 'unpaid' && !!order.details.deposit?.paid
  // A waiting order is used again; a new one is made only if the member has none.
  const order = orders.filter(isMall).find(waits) ?? paidDeposit(owner)
  // The checkout refuses the balance while `opens` is empty or still to come, so this line is what
  // makes the page below usable.
  order.details.deposit!.opens = timeText()
  const { goods, product, number } = linesOf(order)[0]!
  const { orderSn } = order.details.parts[0]!
  const query = { goodsId: goods.id, productId: product.id, numbers: number, ifcart: 2, orderSn }
  return appPage('pagesMall/view/order/confirmOrder', query)
})

action('Mall orders', 'receivedOrder', 'Five pieces, paid from a purse, have arrived', data => {
  const owner = who(data)
  const order = newOrder(owner, [pieces(owner, '手撕烤馕片', 5)])
  // The steps follow the life of an order: paid, shipped, then complete. The kind of purse depends
  // on whether the member is an inside user.
  payFromPurse(order, owner.isInsideUser ? 'inner_wallet' : 'giftCard')
  const [part] = order.details.parts as [Part]
  ship(part)
  complete(part)
  return part.orderSn
})
