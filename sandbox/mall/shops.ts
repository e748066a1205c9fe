import { picture } from '../kit'

export interface Shop {
  id: number
  name: string
  logo: string
  /** Run by the mall itself. */
  own?: boolean
  followers: number
  /** For its descriptions, its service and its deliveries; a new shop has none. */
  scores?: [number, number, number]
  /** What the delivery of an order costs, and from which sum on nothing. */
  freight: number
  freeFrom: number
}

const shop = (id: number, name: string, look: string, followers: number, more: Partial<Shop> = {}): Shop => ({
  id,
  name,
  logo: picture('shop', look),
  followers,
  scores: [4.8, 4.9, 4.7],
  freight: 8,
  freeFrom: 99,
  ...more,
})

export const shops = [
  shop(101, '途憩自营', 'tuqi', 18642, { own: true, scores: [4.9, 4.9, 5], freeFrom: 59 }),
  shop(102, '天山特产馆', 'tianshan', 5230),
  shop(103, '和田大枣旗舰店', '大枣', 2716, { scores: [4.8, 4.6, 3.9] }),
]

export const shopWithId = (id: unknown) => shops.find(known => String(known.id) === String(id))
