import dayjs from 'dayjs'
import type { MallCoupon, Sent } from '@/types'
import { state } from '../kit'
import type { Member } from '../members'
import { newId } from '../numbers'
import { categoryNamed } from './categories'
import { type Shop, shopNamed } from './shops'
import { goodsNamed } from './stock'

export const [AMOUNT, RATE, RANDOM, FREIGHT] = [1, 2, 3, 4] as const
export const [UNUSED, USED, EXPIRED] = [1, 2, 3] as const
export const kinds = { [AMOUNT]: '满减券', [RATE]: '折扣券', [RANDOM]: '随机券', [FREIGHT]: '运费券' }

/** A coupon as the mall or a shop has issued it. */
export interface Issue {
  id: number
  name: string
  kind: keyof typeof kinds
  value: number | string
  /** The goods have to cost at least this much. */
  from: number
  /** What a rate takes off at the most. */
  most?: number
  /** Without `goods` and `categories`, the coupon is for all goods. */
  goods?: string[]
  categories?: string[]
  shop?: Shop
  /** Neither for flash sales nor for presales. */
  notForOffers?: boolean
  rules?: string
  /** How many coupons there are, and how many of them other people have taken. */
  number: number
  gone: number
  /** The coupon centre shows it among the selected coupons. */
  selected?: boolean
  /** The mall uses it for a new order without being asked. */
  automatic?: boolean
}

const jujubes = shopNamed('和田大枣旗舰店')
const own = shopNamed('途憩自营')

const issue = (
  id: number,
  name: string,
  kind: Issue['kind'],
  value: Issue['value'],
  from: number,
  more: Partial<Issue>,
) => ({
  ...{ id, name, kind, value, from },
  number: 1000,
  gone: (id * 137) % 900,
  ...more,
})

const everywhere = { notForOffers: true, rules: '商城全部商品可用，秒杀与预售商品除外。' }

export const issues: Issue[] = [
  issue(1, '全场通用券', AMOUNT, 20, 199, { selected: true, ...everywhere }),
  issue(2, '干果蜂蜜折扣券', RATE, '8', 100, {
    most: 50,
    categories: ['干果坚果', '蜂蜜果酱'],
    selected: true,
    rules: '限干果坚果与蜂蜜果酱两类商品使用。',
  }),
  issue(3, '包邮券', FREIGHT, 0, 59, { selected: true }),
  issue(4, '运费立减', FREIGHT, 5, 0, { selected: true, rules: '偏远地区除外。' }),
  issue(5, '大枣专享', AMOUNT, '12.50', 80, {
    goods: ['若羌灰枣', '和田玫瑰花酱', '和田六星骏枣礼袋'],
    shop: jujubes,
    selected: true,
    rules: '限店铺内指定商品使用。',
  }),
  issue(6, '手气红包', RANDOM, 30, 30, { selected: true, rules: '领取时随机得到 1 至 30 元。' }),
  issue(7, '最后一张', AMOUNT, 5, 0, { number: 1, gone: 0, selected: true }),
  issue(8, '已经抢完的券', AMOUNT, 50, 100, { number: 500, gone: 500, selected: true }),
  issue(9, '出行装备券', AMOUNT, 30, 200, {
    categories: ['车载电器', '应急装备'],
    rules: '限车载电器与应急装备使用。',
  }),
  issue(10, '路上喝点', AMOUNT, 6, 39, { categories: ['水与饮料', '咖啡奶茶'], rules: '限酒水饮品使用。' }),
  issue(11, '米面粮油九折', RATE, '9', 50, { categories: ['米面杂粮', '食用油'], most: 20, rules: '限米面粮油使用。' }),
  ...Array.from({ length: 18 }, (_, index) =>
    issue(20 + index, `满${60 + index * 20}减${5 + index}`, AMOUNT, 5 + index, 60 + index * 20, {
      selected: index % 2 === 0,
      ...(index % 3 === 0 && everywhere),
    }),
  ),
  ...Array.from({ length: 8 }, (_, index) =>
    issue(60 + index, `店铺满${50 + index * 30}减${3 + index}`, AMOUNT, `${3 + index}.00`, 50 + index * 30, {
      shop: own,
      rules: '仅限途憩自营店铺商品使用',
    }),
  ),
  issue(71, '新客见面礼', AMOUNT, 3, 30, { shop: shopNamed('伊水牧歌奶品店'), automatic: true, rules: '下单自动使用' }),
  issue(70, '店铺九折', RATE, '9.0', 100, { shop: jujubes, most: 30, rules: '全店可用' }),
]

export interface Held {
  id: number
  issue: Issue
  /** As in `issue`, except for a random coupon: then, it is the amount that the member has drawn. */
  value: number | string
  state: typeof UNUSED | typeof USED | typeof EXPIRED
  start: string
  end: string
}

const day = (offset: number) => dayjs().add(offset, 'day').format('YYYY-MM-DD')

/**
 * The first and last day on which coupons that members claim now can be used. The first is at least a week ago, since
 * many coupons are gone already.
 */
export const season = () => {
  const month = dayjs().subtract(1, 'week').startOf('month')
  return { start: month.format('YYYY-MM-DD'), end: month.add(4, 'month').subtract(1, 'day').format('YYYY-MM-DD') }
}

/** The coupons with which each of the demo members begins. */
function begun(): Held[] {
  const [first = issues[0]!] = issues
  return [UNUSED, USED, EXPIRED].flatMap((state, place) =>
    Array.from({ length: [13, 4, 2][place]! }, (_, index): Held => {
      const found = issues[index % 5] ?? first
      const end = day(state === EXPIRED ? -3 - index : 15 + index)
      return { id: place * 100 + index + 1, issue: found, value: found.value, state, start: day(-30 - index), end }
    }),
  )
}

const books = state<{ of: Record<number, Held[]>; claimed: Record<number, number[]> }>(() => ({
  of: { 1: begun(), 2: begun() },
  claimed: {},
}))

export const couponsOf = ({ id }: Member): Held[] => (books.of[id] ??= [])

/** Each member can claim a coupon only once. */
export const hasClaimed = (member: Member | undefined, { id }: Issue) =>
  !!member && !!books.claimed[member.id]?.includes(id)

const claims = ({ id }: Issue) => Object.values(books.claimed).filter(ids => ids.includes(id)).length
export const left = (issue: Issue) => Math.max(0, issue.number - issue.gone - claims(issue))
export const goneOf = (issue: Issue) => Math.floor((100 * (issue.number - left(issue))) / issue.number)

export function claim(member: Member, issue: Issue): Held {
  ;(books.claimed[member.id] ??= []).push(issue.id)
  const value = issue.kind === RANDOM ? 1 + Math.floor(Math.random() * Number(issue.value)) : issue.value
  const held: Held = { id: newId(), issue, value, state: UNUSED, ...season() }
  couponsOf(member).unshift(held)
  return held
}

const [EVERYTHING, SOME_GOODS, SOME_CATEGORIES] = [1, 2, 3]

export const thresholdOf = ({ from, most }: Issue) =>
  `${from ? `满${from}元可用` : '无门槛'}${most ? `，最多减${most}元` : ''}`

export const scopeOf = ({ goods, categories, shop }: Issue): string => {
  if (goods) return `${shop?.name ?? ''}指定商品可用`
  if (categories) return `${categories.join('、')}可用`
  return shop ? `${shop.name}商品可用` : '全部商品可用'
}

export const wallet = ({ id, issue, value, state, start, end }: Held): Sent<MallCoupon> => ({
  couponMemberId: id,
  couponType: issue.kind,
  couponTypeValue: kinds[issue.kind],
  publishValue: value,
  couponContent: thresholdOf(issue),
  useTypeValue: scopeOf(issue),
  useType: issue.goods ? SOME_GOODS : issue.categories ? SOME_CATEGORIES : EVERYTHING,
  goodsIds: issue.goods?.map(name => goodsNamed(name).id).join(),
  cateIds: issue.categories?.map(name => categoryNamed(name).id).join(),
  storeId: issue.shop?.id,
  description: issue.rules ?? '',
  useState: state,
  effectiveStart: start,
  effectiveEnd: end,
})
