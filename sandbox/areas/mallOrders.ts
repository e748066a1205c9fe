/*
 * Answers the calls about a member's mall orders: listing and searching them, showing one, and
 * cancelling, receiving, deleting or evaluating it. The handlers work on entries, which pair an
 * order with some of its parts; the lists build theirs with `entriesOf`, while calls for a single
 * order go through `entryWithSn`. Handlers that change something run their checks first and throw
 * a `Refusal`, so a refused call leaves the parts as they were. Changes are written straight to
 * the order and its parts, where the next listing finds them.
 */
import dayjs from 'dayjs'
import {
  cancelMallOrder,
  deleteMallOrder,
  evaluateMallOrder,
  getCardCodes,
  getMallOrder,
  getMallOrders,
  getMallReasons,
  getOrderTimes,
  getOwnOrders,
  receiveMallOrder,
} from '@/api/mallApi'
import { answer, type Call, mallPage, on, Refusal } from '../kit'
import { isLocked } from '../mall/afterSales'
import { evaluationsOf } from '../mall/evaluations'
import { detailOf, isDepositSafe, summary } from '../mall/orderRecords'
import {
  CANCELLED,
  CLOSED,
  complete,
  COMPLETED,
  type Entry,
  entryWithSn,
  isMall,
  keepUp,
  type Part,
  SHIPPED,
  type SoldLine,
  stateOf,
} from '../mall/orders'
import { learn } from '../mall/payments'
import { isReady } from '../mall/submissions'
import { cancelOrder, orders } from '../orders'
import { refund } from '../purse'
import { timeText } from '../times'
import { mallMember } from './mall'

/** The member's orders, the newest first. Once one is paid, each shop's part of it is listed as an order of its own. */
function entriesOf(call: Call): Entry[] {
  const owner = mallMember(call)
  const own = orders.filter(isMall).filter(order => order.owner === owner && isReady(order.orderno))
  // Runs before the parts are read, so the listing below shows whatever it changes.
  own.forEach(keepUp)
  return own.flatMap(order => {
    const parts = order.details.parts.filter(({ deleted }) => !deleted)
    // An order whose parts have all been deleted drops out of the list altogether.
    if (!parts.length) return []
    return order.details.isKnown ? parts.map(part => ({ order, parts: [part] })) : [{ order, parts }]
  })
}

/**
 * The ranges overlap, except the last one, which takes what the half year leaves. An order that is
 * 2.5 months old is in 0, 3 and 6, but not in 1 or 12.
 */
const times = [
  { id: 0, name: '全部', isIn: () => true },
  { id: 1, name: '近一个月', isIn: (months: number) => months < 1 },
  { id: 3, name: '近三个月', isIn: (months: number) => months < 3 },
  { id: 6, name: '近半年', isIn: (months: number) => months < 6 },
  { id: 12, name: '更早', isIn: (months: number) => months >= 6 },
]
on(getOrderTimes, () => times.map(({ id, name }) => ({ id, name })))

/**
 * What a keyword is searched in: the numbers of the order and its parts, the shop names, and the
 * names and briefs of the goods.
 */
const words = ({ order, parts }: Entry) => [
  order.details.parentSn,
  ...parts.flatMap(({ orderSn, shop, lines }) => [
    orderSn,
    shop.name,
    ...lines.flatMap(({ goods }) => [goods.name, goods.brief]),
  ]),
]

on(getMallOrders, call => {
  const { orderState, evaluateState, keyword = '', time } = call.data
  // An unknown or absent `time` falls back to the first range, which takes every order.
  const range = times.find(({ id }) => String(id) === String(time)) ?? times[0]!
  // Keyword and time are tested on the entry itself. The two state filters come after `summary`
  // because they compare fields of the finished record, and an empty state filters nothing. `diff`
  // gives fractions of a month, so 2.9 months still count as less than 3.
  const found = entriesOf(call)
    .filter(entry => words(entry).some(word => word?.includes(keyword)))
    .filter(({ order }) => range.isIn(dayjs().diff(order.createTime, 'month', true)))
    .map(summary)
    .filter(entry => !orderState || String(entry.orderState) === String(orderState))
    .filter(entry => !evaluateState || String(entry.evaluateState) === String(evaluateState))
  return mallPage(found, call.data)
})

on(getOwnOrders, call => {
  const isAsked = ({ shop }: Part) => String(shop.id) === String(call.data.storeId)
  // One part from the shop is enough. An order not yet known as paid is a single entry, so it is
  // listed with its parts from other shops too.
  const found = entriesOf(call).filter(({ parts }) => parts.some(isAsked))
  return mallPage(
    found.map(entry => {
      // The same summary as in the main list, but this call names the product list differently and
      // adds the creation time.
      const { orderProductListVOList, ...rest } = summary(entry)
      return { ...rest, createTime: entry.order.createTime, orderProductList: orderProductListVOList }
    }),
    call.data,
  )
})

const asked = (call: Call) => entryWithSn(mallMember(call), call.data.orderSn)

on(getMallOrder, call => {
  const { orderSn, placeOrderSn } = call.data
  const owner = mallMember(call)
  // A `placeOrderSn` that belongs to a mall order takes precedence over `orderSn`. The order found
  // only supplies its `parentSn`, which is then looked up together with the owner.
  const found = orders.filter(isMall).find(({ details }) => placeOrderSn && details.placeOrderSn === placeOrderSn)
  return detailOf(entryWithSn(owner, found?.details.parentSn ?? orderSn))
})

on(getCardCodes, call => {
  const { order, parts } = asked(call)
  if (!order.details.isKnown) return []
  // Makes one code for each piece bought: a line with id 12 and number 3 gives 120, 121 and 122.
  // The codes follow from the line alone, so asking again gives the same ones.
  const codes = parts.flatMap(({ lines }) =>
    lines.flatMap(({ id, number }) => Array.from({ length: number }, (_, i) => id * 10 + i)),
  )
  const [WAITING, ISSUED, TAKEN_BACK] = [0, 1, 2]
  return codes.map((code, index) => {
    // The position decides the status, so that an order with four pieces shows all three: the
    // third is waiting and has neither number nor key, the fourth is taken back, the others are
    // issued. Keys are cut at 6 characters for the first, 12 for the second and so on, to vary
    // their length.
    if (index === 2) return { codeStatus: WAITING }
    const codeStatus = index === 3 ? TAKEN_BACK : ISSUED
    return {
      cardNumber: `6688${code}${order.orderno.slice(-6)}`,
      cardKey: `${code}KEY${code * 7}`.slice(0, 6 + index * 6),
      codeStatus,
    }
  })
})

const reasons: Record<string, string[]> = {
  104: ['不想要了', '信息填写错误，重新拍', '商品买错了', '没有使用优惠券', '服务区临时不停了', '其他原因'],
  105: ['多拍、错拍、不想要', '未按约定时间发货', '快递一直没有送到', '协商一致退款'],
  106: ['质量问题', '商品与描述不符', '少件、漏发', '包装破损', '协商一致退款'],
  107: ['质量问题', '商品与描述不符', '尺寸、规格不合适', '收到商品破损', '七天无理由退货'],
}
// The id carries the type and the place in the list: the third reason of type 104 is 10402.
// `cancelMallOrder` turns it back into a place, so both must change together. An unknown type gets
// an empty list.
on(getMallReasons, ({ data: { type } }) =>
  (reasons[type] ?? []).map((content, index) => ({ reasonId: Number(type) * 100 + index, content })),
)

on(cancelMallOrder, call => {
  const { order } = entryWithSn(mallMember(call), call.data.parentSn)
  // Comes before the checks, because they must judge the order by what `learn` finds out about its
  // payment.
  learn(order)
  if (order.state === 'paying') throw new Refusal('订单正在支付，暂时不能取消', 255)
  if (order.details.isKnown) throw new Refusal('订单已支付，请申请退款', 255)
  if (order.details.ended) throw new Refusal('订单状态已变化，请刷新后再试', 255)
  const { deposit } = order.details
  // 10400 is the id of the first reason of type 104, so 10402 picks place 2, '商品买错了'. An id
  // outside the list falls back to the first reason.
  const reason = reasons[104]![Number(call.data.reasonId) - 10_400] ?? '不想要了'
  // Settled before the order is changed, since both the closing text and the refund depend on it.
  const isSafe = isDepositSafe(order)
  order.details.ended = isSafe ? `${reason}，定金已原路退回` : reason
  cancelOrder(order)
  // The deposit was paid under a number of its own, so the refund goes to that number and not to
  // the order's.
  if (isSafe) refund({ orderno: deposit!.paid!, title: order.title })
  return answer({ msg: '订单已取消' })
})

on(receiveMallOrder, call => {
  const { parts } = asked(call)
  // Both checks cover all the parts before the first one is completed, so an order is received as
  // a whole or not at all.
  if (!parts.every(({ stage }) => stage === SHIPPED)) throw new Refusal('订单状态已变化，请刷新后再试', 255)
  if (parts.some(isLocked)) throw new Refusal('订单有商品正在售后，请处理完再操作', 255)
  for (const part of parts) complete(part)
  return answer({ msg: '收货成功！' })
})

on(deleteMallOrder, call => {
  const { order, parts } = asked(call)
  // A completed part counts as over only once it is evaluated; a cancelled or closed one can go at
  // once.
  const isOver = (part: Part) => {
    const state = stateOf(order, part)
    return state === CANCELLED || state === CLOSED || (state === COMPLETED && part.evaluated)
  }
  if (!parts.every(isOver)) throw new Refusal('订单尚未完成，不能删除', 255)
  // Only marks the part. `entriesOf` skips it from now on, while the order keeps it along with its
  // parcels.
  for (const part of parts) part.deleted = true
  return answer({ msg: '删除成功' })
})

/**
 * One comment as the page sends it. `orderProductId` is the id of the sold line, and `image` holds
 * several paths joined by commas.
 */
interface Comment {
  orderProductId: number
  content: string
  image: string
  score: number
}

on(evaluateMallOrder, call => {
  const { nickname, headImg } = mallMember(call)
  const comments: Comment[] = call.data.goodsCommentInfoList
  const commentOn = ({ id }: SoldLine) => comments.find(({ orderProductId }) => String(orderProductId) === String(id))
  // Parts without a commented line are left out, so they stay open for a later evaluation.
  const parts = asked(call).parts.filter(({ lines }) => lines.some(commentOn))
  if (!parts.length || parts.some(({ stage, evaluated }) => stage !== COMPLETED || evaluated))
    throw new Refusal('该订单已评价或还不能评价', 255)
  // Marks the whole part, even if only some of its lines have a comment, so the others can't be
  // evaluated afterwards.
  for (const part of parts) part.evaluated = true
  for (const line of parts.flatMap(({ lines }) => lines)) {
    const { score, content, image } = commentOn(line) ?? {}
    // A line without a comment has no score and is skipped, and so is a gift.
    if (!score || line.gift) continue
    // Goes to the front, ahead of the earlier evaluations of these goods. An `image` of
    // 'a.jpg,b.jpg' becomes '/storage/a.jpg' and '/storage/b.jpg'.
    evaluationsOf(line.goods).unshift({
      memberAvatar: headImg,
      memberName: nickname,
      score,
      createTime: timeText(),
      specValues: line.product.values.join(' '),
      content,
      images: image ? image.split(',').map(path => `/storage/${path}`) : [],
      replyContent: '',
    })
  }
  return answer({ msg: '评价成功' })
})
