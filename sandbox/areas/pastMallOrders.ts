import { atStart } from '../kit'
import {
  agree,
  type AfterSale,
  apply,
  EXCHANGE,
  PAYING_OUT,
  refuse,
  REFUND,
  RETURN,
  sendBack,
} from '../mall/afterSales'
import { complete, type MallOrder, type Part } from '../mall/orders'
import { proceed } from '../mall/payments'
import { place } from '../mall/placing'
import { pieces, priced } from '../mall/prices'
import { couriers, ship } from '../mall/shipping'
import { offerOf, partsOf } from '../mall/stock'
import { type Member, memberOf } from '../members'
import { cancelOrder } from '../orders'
import { hoursAgo } from '../times'
import { mallAddressesOf } from './addresses'

const HOURS = 24

/** The names, and how many of each. */
type Goods = [name: string, number?: number][]

const ORDINARY = 1

function order(owner: Member, hours: number, goods: Goods): MallOrder {
  const lines = goods.map(([name, number]) => pieces(owner, name, number))
  const [{ goods: first, price } = lines[0]!] = lines
  const deposit = lines.length === 1 ? partsOf(first, price) : undefined
  const wanted = lines.map(line => ({ ...line, due: deposit?.first }))
  return place(owner, {
    type: (lines.length === 1 && offerOf(first)) || ORDINARY,
    createTime: hoursAgo(hours),
    bill: priced(owner, wanted, { shops: new Map(), isDeposit: !!deposit }),
    ...{ deposit, address: mallAddressesOf(owner)[0], notes: new Map(), reserve: [] },
  })
}

function pay(order: MallOrder): Part {
  Object.assign(order, { state: 'paid', payName: '微信', payTime: order.createTime })
  proceed(order)
  return order.details.parts[0]!
}

const LONG = [
  '正宗新疆若羌树上自然吊干特级免洗灰枣红枣煲汤泡茶即食休闲零食孕妇老人儿童都爱吃的新货大颗粒五斤装家庭分享送礼年货礼盒包邮',
  '昭苏高原零添加冷榨一级菜籽油春油菜物理压榨农家自种自榨家用桶装五升厨房炒菜凉拌烘焙通用两桶组合装',
] as const

function unpaid(me: Member) {
  order(me, 0.15, [['行车记录仪']])
  order(me, 0.2, [['防滑手套', 2]])
  order(me, 0.25, [[LONG[0]], [LONG[1]]])
  // The time to pay is over, but without `payUntil` the order stays open.
  order(me, 26, [['便携充气泵']]).payUntil = undefined
  cancelOrder(order(me, 30, [['手机支架', 2]]))
}

function deposits(me: Member) {
  const [later, now, group] = [
    order(me, 5, [['车载冰箱']]),
    order(me, 80, [['车载冰箱']]),
    order(me, 7, [['防滑手套', 3]]),
  ]
  for (const one of [later, now, group]) pay(one)
  now.details.deposit!.opens = hoursAgo(1)
}

function underWay(me: Member) {
  pay(order(me, 3, [['精河枸杞', 2], ['折叠露营椅']]))
  pay(order(me, 4, [['当季新米（全款预售）', 2]]))
  pay(order(me, 6, [['应急启动电源']]))

  const partly = pay(
    order(me, 40, [
      ['吐鲁番葡萄干', 3],
      ['精河枸杞', 2],
    ]),
  )
  const [raisins] = partly.lines as [Part['lines'][0]]
  ship(partly, { pieces: [[raisins, 2]], time: hoursAgo(30) })
  ship(partly, { pieces: [[raisins, 1]], time: hoursAgo(12) })

  ship(pay(order(me, 60, [['车载保温杯']])), { time: hoursAgo(38) })
  const twice = pay(order(me, 70, [['薄皮核桃'], ['阿克苏冰糖心苹果', 2]]))
  for (const line of twice.lines) ship(twice, { pieces: [[line, line.number]], time: hoursAgo(45) })

  const beingMade = pay(order(me, 2, [['达坂城蚕豆', 2]]))
  beingMade.stock = 1
  const ready = pay(order(me, 20, [['达坂城蚕豆', 3]]))
  ship(ready, { time: hoursAgo(18) })
  ready.stock = 2

  const brought: [rider: Part['rider'], goods: Goods][] = [
    [10, [['天池泉矿泉水 550ml×24'], ['红烧牛肉泡面 5 连包', 2]]],
    [30, [['自热羊肉抓饭', 2], ['咸奶茶 20 条']]],
    [50, [['石榴汁 6 瓶装']]],
  ]
  brought.forEach(([rider, goods], index) => {
    const part = pay(order(me, 1 + index, goods))
    part.rider = rider
    if (rider === 30) ship(part, { time: hoursAgo(0.5) })
  })

  pay(order(me, 50, [['精致洗车券（5 次）']]))
  pay(order(me, 90, [['视频会员季卡', 4]]))
}

function arrived(owner: Member, days: number, goods: Goods): [MallOrder, Part] {
  const made = order(owner, days * HOURS, goods)
  const part = pay(made)
  ship(part, { time: hoursAgo((days - 0.5) * HOURS) })
  complete(part, hoursAgo((days - 3) * HOURS))
  return [made, part]
}

function afterSales(me: Member) {
  const ask = (days: number, goods: Goods, type: AfterSale['type'], reason: string, description: string) => {
    const [made, part] = arrived(me, days, goods)
    const [line] = part.lines
    const time = hoursAgo(22 - days * 0.4)
    return apply(made, part, [[line!, line!.number]], { type, reason, description, time })[0]!
  }
  const parcel = { courier: couriers[4]!.name, number: 'TS88012345', time: hoursAgo(10) }

  const early = order(me, 22, [['强光手电', 2]])
  const part = pay(early)
  apply(early, part, [[part.lines[0]!, 2]], { type: REFUND, reason: '多拍、错拍、不想要', time: hoursAgo(21) })

  ask(6, [['毛巾三条装']], RETURN, '尺寸、规格不合适', '比想的小一圈，擦车不够用')
  agree(ask(7, [['手机支架', 2]], RETURN, '尺寸、规格不合适', '车上是圆形出风口，夹不住'), hoursAgo(15))
  const sent = ask(8, [['折叠露营椅']], RETURN, '收到商品破损', '有一条椅腿是歪的，坐着晃')
  agree(sent, hoursAgo(16))
  sendBack(sent, parcel)
  agree(ask(9, [['行车记录仪', 2]], REFUND, '质量问题', '两台晚上录的画面都是花的'), hoursAgo(8))
  refuse(
    ask(10, [['玻璃水2L', 3]], RETURN, '七天无理由退货', '买多了，后备箱放不下'),
    '商品已拆封使用，影响二次销售',
    hoursAgo(9),
  )
  const payingOut = ask(11, [['记忆棉颈枕']], REFUND, '商品与描述不符', '比图片上薄很多，枕着不舒服')
  payingOut.stage = PAYING_OUT
  payingOut.log.push({ stage: PAYING_OUT, text: '平台审核通过，退款处理中', time: hoursAgo(5) })
  agree(ask(12, [['湿巾80抽', 6]], REFUND, '包装破损', '封口没粘牢，打开都干了'), hoursAgo(4))
  const exchange = ask(13, [['车载保温杯']], EXCHANGE, '质量问题', '杯盖拧紧了还是漏水')
  agree(exchange, hoursAgo(15))
  const exchanged = ask(14, [['大巴扎帆布包']], EXCHANGE, '质量问题', '提手的线开了，想换一个')
  agree(exchanged, hoursAgo(15))
  sendBack(exchanged, parcel)
  agree(exchanged, hoursAgo(2))
}

const usual: Goods[] = [
  [['玻璃水2L', 2]],
  [['自热米饭', 6], ['矿泉水整箱']],
  [['若羌灰枣', 2]],
  [['湿巾80抽', 10]],
  [['骆驼商队冰箱贴', 3], ['新疆四季明信片 12 张']],
  [['迷你电饭煲 1.6L']],
]

atStart(() => {
  const me = memberOf('13800000001')!
  unpaid(me)
  deposits(me)
  underWay(me)
  afterSales(me)
  arrived(me, 4, [['手撕烤馕片', 5]])
  // The same product in two lines, beside another one.
  arrived(me, 5, [['湿巾80抽', 5], ['湿巾80抽', 5], ['毛巾三条装']])
  for (let index = 0; index < 18; index++) {
    const [, part] = arrived(me, 16 + index * 21, usual[index % usual.length]!)
    part.evaluated = index > 1
  }
})
