import { picture } from '../kit'

/** The codes of all places in Xinjiang begin with this. */
export const XINJIANG = '65'

export const [COURIER, PICK_UP, RIDER] = [1, 2, 3] as const

export interface Shop {
  id: number
  name: string
  logo: string
  /** Run by the mall itself. */
  own?: boolean
  /** 2 for the shops of a service area, which also deliver to one's car. */
  type: 1 | 2
  followers?: number
  sold: number
  /** How members get the goods: a courier brings them, they pick them up, or a rider brings them. */
  delivery: typeof COURIER | typeof PICK_UP | typeof RIDER
  /** Members' marks for descriptions, service and deliveries. A new shop has none. */
  scores?: [number, number, number]
  /** What the delivery of an order costs, and from which sum on it is free. */
  freight: number
  freeFrom: number
}

const shop = (id: number, name: string, followers: number, more: Partial<Shop> = {}): Shop => ({
  id,
  name,
  logo: picture('shop', name),
  type: 1,
  followers,
  sold: followers * 7,
  scores: [4.83, 4.9, 4.76],
  delivery: COURIER,
  freight: 8,
  freeFrom: 99,
  ...more,
})

export const shops = [
  shop(101, '途憩自营', 18642, { own: true, scores: [4.92, 4.95, 5], freeFrom: 59 }),
  shop(102, '天山特产馆', 5230),
  shop(103, '和田大枣旗舰店', 2716, { scores: [4.8, 4.62, 3.9] }),
  shop(104, '嘉岚农品旗舰店', 9320, { own: true }),
  shop(105, '伊水牧歌奶品店', 1408),
  shop(106, '库车馕城', 863, { scores: [4.7, 3.2, 1.8] }),
  shop(107, '行悦车品专营店', 12034),
  shop(108, '大漠户外装备', 671, { freight: 10, freeFrom: 199 }),
  shop(109, '丝路手作文创店', 2290),
  shop(110, '小绿洲电器', 318, { scores: [4.1, 3.8, 4.4] }),
  shop(111, '三坪服务区便利超市', 96, { type: 2, freight: 5, delivery: RIDER }),
  shop(112, '新开张的果园小店', 0, { followers: undefined, scores: undefined }),
  shop(114, '昭苏高原特色农产品产地直供（伊犁河谷总仓）官方旗舰店', 640),
  shop(113, '达坂城自提店', 25, { delivery: PICK_UP }),
]

export const shopWithId = (id: unknown) => shops.find(known => String(known.id) === String(id))
export const shopNamed = (name: string) => shops.find(known => known.name === name)!

/** What it costs to send goods of that sum to a place, which is one of Xinjiang unless its code says otherwise. */
export function freightOf({ freight, freeFrom }: Shop, sum: number, place: unknown = XINJIANG): number {
  const isFar = !String(place).startsWith(XINJIANG)
  return sum < freeFrom ? freight + (isFar ? 7 : 0) : 0
}
