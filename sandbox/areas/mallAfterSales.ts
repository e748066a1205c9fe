/*
 * Handles refunds, returns and exchanges of mall orders, from the first look at a line to the
 * parcel sent back. Requests name order lines by id, and `lineWithId` turns each id into its
 * order, part and line, checking the owner on the way. The amounts shown beforehand and the amount
 * checked on applying come from the same `moneyFor` and `freightFor`, so they agree unless
 * something changed in between. Applications live in `afterSales`, and the rest of the code turns
 * them into summaries and full records.
 */
import {
  applyForAfterSale,
  countRefund,
  getAfterSale,
  getAfterSaleLine,
  getAfterSaleLines,
  getAfterSales,
  getExchange,
  getRefundAmount,
  reportReturn,
  startAfterSale,
} from '@/api/mallApi'
import type { AfterSale as AfterSaleRecord, AfterSaleLine, AfterSaleSummary, Sent } from '@/types'
import { roundMoney } from '@/utils/money'
import { answer, type Call, mallPage, on, Refusal } from '../kit'
import {
  type AfterSale,
  afterSales,
  afterSaleWithSn,
  AGREED,
  apply,
  applyingButtonOf,
  type Choice,
  DONE,
  EXCHANGE,
  freightFor,
  isOpenFor,
  keepUp,
  leftOf,
  moneyFor,
  PAYING_OUT,
  REFUND,
  REFUSED,
  RETURNED,
  REVIEWED,
  sendBack,
  WAITING,
} from '../mall/afterSales'
import { detailOf } from '../mall/orderRecords'
import { isMall, type MallOrder, type Part, type SoldLine, stateOf } from '../mall/orders'
import { couriers } from '../mall/shipping'
import { orders } from '../orders'
import { timeText } from '../times'
import { mallMember } from './mall'

interface Found {
  order: MallOrder
  part: Part
  line: SoldLine
}

/**
 * Only orders of the calling member are searched, so a line of someone else gets the same refusal
 * as one that doesn't exist. Ids are compared as texts, since they arrive as either numbers or
 * texts.
 */
function lineWithId(call: Call, id: unknown): Found {
  const owner = mallMember(call)
  for (const order of orders.filter(isMall))
    for (const part of order.owner === owner ? order.details.parts : [])
      for (const line of part.lines) if (String(line.id) === String(id)) return { order, part, line }
  throw new Refusal('订单商品不存在', 255)
}

/**
 * The number and the money cover what is still left of the line, not what was bought, so they
 * shrink after an earlier application has taken some pieces.
 */
const lineRecord = ({ order, part, line }: Found): Sent<AfterSaleLine> => ({
  orderProductId: line.id,
  orderSn: part.orderSn,
  productId: line.product.id,
  goodsId: line.goods.id,
  goodsName: line.goods.name,
  specValues: line.product.values.join(' '),
  productImage: line.product.pictures[0],
  productNum: leftOf(line),
  moneyAmount: moneyFor(order, part, [line, leftOf(line)]),
  afsButton: applyingButtonOf(part, line),
})

on(startAfterSale, call => {
  const found = lineWithId(call, call.data.orderProductId)
  const { order, part, line } = found
  if (!isOpenFor(part, line)) throw new Refusal('该商品已超过售后期限，或正在售后处理中', 255)
  return { orderProduct: lineRecord(found), order: detailOf({ order, parts: [part] }) }
})

/**
 * Gifts are left out, so they can't be picked on their own.
 */
const sold = ({ order, part }: Found) =>
  part.lines.filter(({ gift }) => !gift).map(line => lineRecord({ order, part, line }))

on(getAfterSaleLine, call => {
  const found = lineWithId(call, call.data.orderProductId)
  // Compares products rather than line ids, so if the same product is on several lines of this
  // part, all of them are returned.
  return sold(found).filter(({ productId }) => productId === found.line.product.id)
})

on(getAfterSaleLines, call => sold(lineWithId(call, call.data.orderProductId)))

on(countRefund, call => {
  const found = String(call.data.orderProductInfos)
    .split(',')
    .map(pair => pair.split('-'))
    .map(([id, number]) => ({ ...lineWithId(call, id), number: Number(number) }))
  const { order, part } = found[0]!
  const choices = found.map(({ line, number }): Choice => [line, number])
  const freight = freightFor(part, choices)
  // The sum starts at the freight instead of zero, so `maxReturnMoney` already includes it. With
  // freight 6 and lines worth 20 and 10, it is 36, and `returnExpressFee` repeats the 6.
  return {
    maxReturnMoney: roundMoney(choices.reduce((sum, choice) => sum + moneyFor(order, part, choice), freight)),
    number: choices.reduce((sum, [, number]) => sum + number, 0),
    containsFee: freight > 0,
    returnExpressFee: freight,
  }
})

on(getRefundAmount, call => {
  const { order, part, line } = lineWithId(call, call.data.orderProductId)
  const number = Number(call.data.applyNum)
  // Written as `!(number > 0)` so that a number that can't be parsed is refused too: NaN > 0 is
  // false, whereas NaN <= 0 would let it pass.
  if (!(number > 0) || number > leftOf(line)) throw new Refusal('申请件数超过可退件数', 255)
  return moneyFor(order, part, [line, number])
})

on(applyForAfterSale, call => {
  const { productList, afsType, applyReasonContent, afsDescription, applyImage, finalReturnAmount } = call.data
  const found = (productList as { orderProductId: number; afsNum: number }[]).map(({ orderProductId, afsNum }) => ({
    ...lineWithId(call, orderProductId),
    number: Number(afsNum),
  }))
  const { order, part } = found[0]!
  const choices = found.map(({ line, number }): Choice => [line, number])
  // The total is worked out again here instead of taken from the request. Both sides are rounded
  // before they are compared, as sums of fractions can differ in their last digits.
  const amount = choices.reduce((sum, choice) => sum + moneyFor(order, part, choice), freightFor(part, choices))
  if (roundMoney(finalReturnAmount) !== roundMoney(amount)) throw new Refusal('退款金额已变化，请重新提交', 255)
  // One request can create several applications, and the answer lists the number of each. The
  // images arrive as paths joined by commas, and no images must give an empty list rather than one
  // empty path.
  const added = apply(order, part, choices, {
    type: Number(afsType) as AfterSale['type'],
    reason: applyReasonContent,
    description: afsDescription ?? '',
    images: applyImage
      ? String(applyImage)
          .split(',')
          .map(path => `/storage/${path}`)
      : [],
  })
  return answer({ msg: '申请已提交', data: added.map(({ sn }) => sn) })
})

const states: Record<AfterSale['stage'], string> = {
  [WAITING]: '等待商家处理',
  [RETURNED]: '等待商家收货',
  [REVIEWED]: '等待平台审核',
  [AGREED]: '商家已同意退货',
  [REFUSED]: '申请未通过',
  [PAYING_OUT]: '退款处理中',
  [DONE]: '退款成功',
}
/**
 * An exchange ends without money, so its last stage needs a text other than 退款成功.
 */
const stateText = ({ stage, type }: AfterSale) => (type === EXCHANGE && stage === DONE ? '换货完成' : states[stage])

/**
 * Once money has been paid, `paidTo` is shown whatever the stage. Before that, a refused
 * application reads 未退款 and the others 待退款. Exchanges show nothing.
 */
const moneyText = ({ stage, paidTo, type }: AfterSale) =>
  type === EXCHANGE ? '' : (paidTo ?? (stage === REFUSED ? '未退款' : '待退款'))

const shopAddress = ({ shop }: Part) => ({
  storeContactName: `${shop.name}售后`,
  storeTelphone: '0991-3800000',
  storeAreaInfo: '新疆维吾尔自治区乌鲁木齐市新市区',
  storeAddress: '长春中路 88 号 3 号库',
})

const summary = (one: AfterSale): Sent<AfterSaleSummary> => ({
  afsSn: one.sn,
  orderState: stateOf(one.order, one.part),
  storeId: one.part.shop.id,
  storeName: one.part.shop.name,
  stateValue: stateText(one),
  returnMoneyStateValue: moneyText(one),
  productId: one.line.product.id,
  goodsId: one.line.goods.id,
  productImage: one.line.product.pictures[0],
  goodsName: one.line.goods.name,
  specValues: one.line.product.values.join(' '),
  returnNum: one.number,
  returnMoneyAmount: one.amount,
})

/**
 * The stages in which the platform has a say. `record` shows an audit result only for these, and
 * only `REVIEWED` still counts as pending.
 */
const isWithMall = ({ stage }: AfterSale) => stage === REVIEWED || stage === PAYING_OUT || stage === DONE

/**
 * The current stage and the log are used for different things. The shop's address appears once the
 * log has an `AGREED` entry, so it stays visible in later stages, but never for a plain refund,
 * where nothing is sent back. The completion time is that of the last log entry, which holds only
 * while `DONE` is the final one.
 */
function record(one: AfterSale): Sent<AfterSaleRecord> {
  const { part, line, log, stage, type } = one
  const address = shopAddress(part)
  return {
    ...{ afsSn: one.sn, afsType: type, state: stage, stateValue: stateText(one), deadline: one.deadline },
    orderSn: part.orderSn,
    orderProductId: line.id,
    refuseReason: one.refusal,
    completeTime: stage === DONE ? log.at(-1)!.time : undefined,
    ...(type !== REFUND && log.some(({ stage }) => stage === AGREED) && address),
    returnMoneyAmount: one.amount,
    returnMoneyStateValue: moneyText(one),
    platformAudit: isWithMall(one) ? (stage === REVIEWED ? '审核中' : '审核通过') : undefined,
    platformRemark: stage === PAYING_OUT ? '银行处理中，预计 1 至 3 个工作日到账' : undefined,
    isCanReapply: (stage === REFUSED || stage === DONE) && isOpenFor(part, line),
    productId: line.product.id,
    goodsId: line.goods.id,
    productImage: line.product.pictures[0],
    goodsName: line.goods.name,
    specValues: line.product.values.join(' '),
    productPrice: line.price,
    productShowPrice: line.price,
    returnNum: one.number,
    applyReasonContent: one.reason,
    afsDescription: one.description,
    applyImageList: one.images,
    applyTime: one.time,
    returnLogList: log.map(({ stage, text, time }) => ({
      createTime: time,
      content: text,
      state: stage,
      ...(stage === AGREED && address),
    })),
  }
}

const [REFUND_ONLY] = [1]

on(getAfterSales, call => {
  const owner = mallMember(call)
  // Splits the list in two: 1 asks for plain refunds, and any other value brings returns and
  // exchanges together.
  const isRefund = Number(call.data.returnType) === REFUND_ONLY
  const found = afterSales.filter(({ order, type }) => order.owner === owner && (type === REFUND) === isRefund)
  // Runs before the summaries are built, so that they show whatever it brings up to date.
  found.forEach(keepUp)
  return mallPage(found.map(summary), call.data)
})

/**
 * The application is looked up together with the member who calls. One record serves both the
 * refund page and the exchange page.
 */
const one = (call: Call) => record(afterSaleWithSn(mallMember(call), call.data.afsSn))
on(getAfterSale, one)
on(getExchange, one)

on(reportReturn, call => {
  const { afsSn, expressId, logisticsNumber } = call.data
  // The courier is checked first, so an unknown one leaves the application as it was. The parcel
  // keeps the courier's name, not the id.
  const courier = couriers.find(({ id }) => String(id) === String(expressId))
  if (!courier) throw new Refusal('请选择物流公司', 255)
  const parcel = { courier: courier.name, number: logisticsNumber, time: timeText() }
  sendBack(afterSaleWithSn(mallMember(call), afsSn), parcel)
  return answer({ msg: '提交成功' })
})
