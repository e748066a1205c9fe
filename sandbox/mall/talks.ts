/*
 * Makes up a chat history: for each shop except `silent`, a list of messages under the shop's id.
 * `pastTalks` gives a shop some turns, and `exchange` makes two messages of each turn, one from
 * the member and one from the shop. Unread messages from the shop come last. Shops are compared by
 * identity, so they must be the very objects to which goods and order parts refer.
 */
import dayjs from 'dayjs'
import { toMarkup } from '@/domain/chat/emojis'
import { picture } from '../kit'
import { orders } from '../orders'
import { timeText } from '../times'
import { summary } from './orderRecords'
import { isMall } from './orders'
import { type Shop, shopNamed, shops } from './shops'
import { type Goods, goodsOnSale, priceOf } from './stock'

export const [MEMBER, SHOP] = [1, 2]
export const [TEXT, PICTURE, GOODS, ORDER, QUESTION] = [1, 2, 3, 4, 5]

export interface Message {
  id: number
  from: number
  kind: number
  msg: object
  time: string
  isRead: boolean
}

export type Talks = Record<string, Message[]>

/** A shop with messages of every kind. */
const talkative = shopNamed('途憩自营')
/** A shop to which nobody has written yet. */
export const silent = shopNamed('新开张的果园小店')
/** A shop that has closed since the member wrote to it. */
export const closed: Pick<Shop, 'id' | 'name' | 'logo'> = {
  id: 199,
  name: '喀什巷子手工烤馕与干果零食（已闭店）',
  logo: picture('shop', '喀什巷子'),
}

/**
 * Takes the id and the price of the first product. The price is the one at this moment, with a
 * running activity counted in, and the message keeps it when the price changes later.
 */
const shown = ({ name, picture, products: [product] }: Goods) => ({
  ...{ productId: product!.id, goodsImage: picture(), goodsName: name, goodsPrice: priceOf(product!) },
})

const chatter: [string, string][] = [
  ['可以送到三坪服务区自提吗？', '可以的，下单时选“服务区自提”，到站出示提货码即可。'],
  ['你好，这个今天能发货吗[微笑]', '亲，16 点前下单当天发出哦[爱你]'],
  ['包装会不会压坏，路上要走三天，都是高速和一段砂石路', '每一件都有气柱袋和加厚纸箱，坏了包赔，拍照发给我们就好。'],
  ['上次买的很满意，谢谢', '不客气，祝您一路平安[拜拜]'],
  ['预算<100，有推荐的吗 & 今天能发吗', '有的，店铺首页都是，今天就能发。'],
  ['可以送礼吗，能不能不放价格单？', '可以的，下单时备注“送礼”，包裹里就不放价格单。'],
]

const parcel = ['您的包裹已到达乌鲁木齐分拨中心', '预计明天送到，请保持电话畅通[微笑]']

export const questions = [
  { content: '什么时候发货？', reply: '付款后 48 小时内发出，节假日顺延。' },
  { content: '可以开发票吗？', reply: '可以，下单时选择抬头即可，电子发票随订单开具。' },
  { content: '怎么在服务区自提？', reply: '下单时选择沿途服务区，到站后在便利店出示提货码。' },
  { content: '收到的商品有破损怎么办？', reply: '签收 24 小时内拍照发给我们，破损全赔，运费也由我们承担。' },
]

const text = (content: string) => ({ kind: TEXT, msg: { content: toMarkup(content) } })

/** The first member's orders from a shop, in the form in which members send them to the shop. */
function boughtFrom(shop: Pick<Shop, 'id'>) {
  const paid = orders.filter(isMall).filter(({ owner, details }) => owner.id === 1 && details.isKnown)
  // Each part of an order becomes an entry of its own, so that the filter by shop has a single
  // shop to compare, even if the order has parts from several.
  const entries = paid.flatMap(order => order.details.parts.map(part => ({ order, parts: [part] })))
  return entries
    .filter(({ parts: [part] }) => part!.shop === shop)
    .map(entry => {
      const { orderSn, orderStateValue, deliverMethod, shopType, ...rest } = summary(entry)
      const { productId, goodsName, productImage, productShowPrice, specValues } = rest.orderProductListVOList![0]!
      return {
        ...{ orderSn, orderStateValue, createTime: entry.order.createTime, deliverMethod, shopType },
        ...{ productId, goodsName, goodsImage: productImage, goodsPrice: productShowPrice, specValues },
      }
    })
}

type Said = Pick<Message, 'kind' | 'msg'>

/** What the member says, and what the shop answers. `first`: where in `chatter` the talk begins. */
function exchange(first: number, turn: number, goods: Goods, bought: object[]): Said[] {
  const [asked, answered] = chatter[(first + turn) % chatter.length]!
  const question = questions[turn % questions.length]!
  const photo = { pic: picture('snapshot', `${goods.name} ${turn}`), width: 400, height: 400 }
  // Without orders, `turn % 0` is NaN and `order` is undefined; the third exchange then falls back
  // to plain text.
  const order = bought[turn % bought.length]
  const exchanges: Said[][] = [
    [text(asked), text(answered)],
    [{ kind: GOODS, msg: { goodsId: goods.id, ...shown(goods) } }, text('这款现在有货，喜欢可以直接下单~')],
    order ? [{ kind: ORDER, msg: order }, text('好的，有什么可以帮您？')] : [text(asked), text(answered)],
    [{ kind: PICTURE, msg: photo }, text('收到，帮您看一下')],
    [{ kind: QUESTION, msg: question }, text('还有别的可以帮您吗？')],
  ]
  // The kinds repeat after five turns, but `chatter` has six pairs. With `first` 0, turns 0 and 5
  // are both plain text, yet use pairs 0 and 5.
  return exchanges[turn % exchanges.length]!
}

/** Earlier talks with all shops but one. `unread`: how many new messages a shop has sent, by its id. */
export function pastTalks(unread: Record<string, number>): Talks {
  // Shared by all talks, so that no two messages have the same id. Within a talk, ids rise with
  // time because `said` is built before `news`.
  let id = 1000
  const known = [closed, ...shops.filter(shop => shop !== silent).toReversed()]
  const talkWith = (shop: (typeof known)[number], index: number): Message[] => {
    const fresh = unread[shop.id] ?? 0
    // The long talk has 60 messages in all for an even `fresh`: 4 new ones leave 28 turns, and 56
    // + 4 = 60. Other shops get one to three turns.
    const turns = shop === talkative ? (60 - fresh) / 2 : 1 + (index % 3)
    const goods = goodsOnSale().filter(goods => goods.shop === shop)
    const bought = boughtFrom(shop)
    // A talk's turns are over `(known.length - index) * 9` hours ago, so shops later in `known`
    // have the more recent talks, and `closed` has the oldest.
    const begin = dayjs().subtract((known.length - index) * 9 + turns, 'hour')
    const said = Array.from({ length: turns }, (_, turn) => {
      const moment = begin.add(turn, 'hour')
      // A member can't ask about an order before making it. The times are compared as text, which
      // needs the same format on both sides, with the largest unit first.
      const before = bought.filter(({ createTime }) => createTime < timeText(moment))
      return exchange(index, turn, goods[turn % goods.length] ?? goodsOnSale()[0]!, before).map((message, place) => ({
        ...{ id: ++id, from: place ? SHOP : MEMBER, ...message, isRead: true },
        time: timeText(moment.add(place * 2, 'minute')),
      }))
    })
    const news = Array.from({ length: fresh }, (_, place) => ({
      ...{ id: ++id, from: SHOP, ...text(parcel[place % parcel.length]!), isRead: false },
      time: timeText(begin.add(turns, 'hour').add(place, 'minute')),
    }))
    return [...said.flat(), ...news]
  }
  // Ids such as 199 are integer keys, which objects list in ascending order. The order of `known`
  // is therefore lost here, and only the times tell which talk is the latest.
  return Object.fromEntries(known.map((shop, index) => [shop.id, talkWith(shop, index)]))
}
