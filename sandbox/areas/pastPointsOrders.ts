/*
 * Fills the points shop with past orders of one member, so that its order lists have something to
 * show in many states. All the work happens in one start-up function: a small helper joins the
 * sold goods, the address and the payment into an order, and a table of calls gives it ages in
 * hours and the exceptions. Parcels and refund requests are built by two more helpers, whose times
 * are also ages in hours. The long names and the long remark are there as values that take much
 * room on a page.
 */
import { atStart } from '../kit'
import { memberOf } from '../members'
import { addOrder, type Order } from '../orders'
import { AGREED, ASKED, parcelAfter, REFUSED, type RefundRequest, sale } from '../pointsSales'
import { hoursAgo } from '../times'
import { addressesOf } from './addresses'
import { shopAddress } from './pointsAddresses'

const SHOP = '途憩积分好物'
const longShop = '途憩优选新疆特产超市（高速服务区直营店）·三坪服务区南区'
const longName = '多功能应急启动电源充电宝（柴油汽油车通用，带强光手电与安全锤）'

const remark =
  '商品已拆封并留有使用痕迹，按照“七天无理由退货”的规定无法退款；如果是质量问题，请补充故障照片或视频后重新申请，客服电话 400-000-0000'

/** What the first member has ordered lately. */
function addLatest() {
  const owner = memberOf('13800000001')!
  const [home] = addressesOf(owner)
  // `hours` is the age of the order, so 0.15 is nine minutes ago. `more` overrides what the helper
  // would fill in.
  const add = (hours: number, sold: ReturnType<typeof sale>, more: Partial<Order<'goods'>> = {}) => {
    const createTime = hoursAgo(hours)
    // An order counts as paid at the moment of its creation unless `more` names a state. With a
    // state, no payment field is filled in here, which is why the refunded order below brings its
    // own `payName`.
    const payment = more.state ? {} : { state: 'paid' as const, payName: '微信', payTime: createTime }
    const details = { ...sold.details, address: shopAddress(home!) }
    // The order of the spreads matters. `details` follows `sold`, or the details without the
    // address would win, and `more` comes last so that its title or state replaces the usual one.
    addOrder({ kind: 'goods', owner, title: SHOP, createTime, ...payment, ...sold, details, ...more })
  }
  // The age of a parcel must stay below that of its order: the order of 52 hours ago has a parcel
  // from 30 hours ago, 22 hours later.
  const sentTo = (steps: number, hours: number, company?: string) => parcelAfter(steps, hoursAgo(hours), company)
  const asked = (hours: number, refund: Partial<RefundRequest>) => ({
    refund: { state: ASKED, time: hoursAgo(hours), reason: 3, phone: '13800000001', ...refund },
  })
  const beef = { name: '手撕牛肉干', yuan: 39.9 }
  const dates = { name: '和田灰枣', yuan: 28, number: 2 }
  const cheese = { name: '原味奶酪条', yuan: 22 }
  const jumpStarter = { name: longName, yuan: 299 }

  add(0.15, sale([{ name: '薰衣草蜂蜜', points: 1800, yuan: 9.8 }], { freight: 10 }), { state: 'unpaid' })
  add(0.2, sale([{ name: '天山冰箱贴', points: 300, number: 2 }]), { state: 'unpaid' })
  add(28, sale([jumpStarter, dates, beef, cheese]), { title: longShop })
  add(52, sale([jumpStarter], { parcel: sentTo(0, 30, '天山速运') }))
  add(75, sale([beef, dates], { parcel: sentTo(5, 40, '昆仑快递') }))
  add(99, sale([beef], { parcel: sentTo(4, 60, '丝路国际供应链物流（乌鲁木齐）有限责任公司') }))
  add(124, sale([dates], asked(120, { reason: 2 })))
  // 2 is a refused change of address and the 0 in the next order one that still waits, as the
  // constants in `pointsAddressChanges.ts` have them.
  add(150, sale([jumpStarter], { ...asked(140, { state: REFUSED, reason: 8, remark }), addressChange: 2 }))
  add(176, sale([beef], { addressChange: 0 }))
  add(201, sale([dates, beef, cheese, jumpStarter], asked(190, { state: AGREED })), {
    state: 'refunded',
    payName: '微信',
  })
  add(226, sale([beef]), { state: 'closed' })
  add(310, sale([cheese, dates], { isDone: true, parcel: sentTo(6, 290, '昆仑快递') }))

  add(0.25, sale([{ name: '丝路明信片', points: 150, yuan: 6.5 }], { isPickedUp: true }), { state: 'unpaid' })
  add(5, sale([dates], { isPickedUp: true }), { title: longShop })
  add(130, sale([beef, dates, jumpStarter], { isPickedUp: true, isDone: true }))
  add(160, sale([beef], { isPickedUp: true, isCancelled: true }), { state: 'closed' })
}
atStart(addLatest)
