/*
 * Makes 45 partner shops once, when the module loads, and answers the app's paged search from that
 * list.
 */
import { getHomeShopPage } from '@/api/merchantApi'
import type { MerchantShop, Sent, ShopCommodity } from '@/types'
import { on, page, picture } from '../kit'
import { dice } from '../network/dice'

const FOOD = 14

/** What each kind of shop is called, its line of business, and what it sells with the prices. */
const kinds: [string, number, string][] = [
  ['老孙家羊肉泡馍', FOOD, '羊肉泡馍 32 凉拌黄瓜 8 丸子汤 26'],
  ['小西门烤包子', FOOD, '烤包子 5'],
  ['天山洗车养护中心', 21, '精洗套餐 58 玻璃水 15'],
  ['南山云杉客栈', 22, '标准间 168 大床房 198'],
  ['红山果品批发·产地直供瓜果干货礼盒', 19, '哈密瓜 12.8 库尔勒香梨 35 黑加仑葡萄干 22 薄皮核桃 36'],
  ['途安汽修', 21, '更换机油 199'],
]
/**
 * Eight streets against six kinds: the pairs repeat after 24 shops, so shops 0 and 24 share a name
 * and differ by `id`.
 */
const streets = ['友好路', '红山路', '人民路', '长春路', '喀什路', '河滩路', '克拉玛依路', '南湖路']

/** The prices are in yuan, in points, or in both. */
function priced(price: number, way: number): Sent<ShopCommodity> {
  // A price of 32 becomes 3200 points here, 640 points plus 25.6 yuan in the next case, or stays
  // 32 yuan.
  if (way === 1) return { integral: price * 100 }
  if (way === 2) return { integralCash: price * 20, cashIntegral: (price * 0.8).toFixed(1) }
  return { price }
}

/** The shops from this one on lack some pictures. */
const SECOND_PAGE = 20

/**
 * Distances grow by 360 a shop plus at most 300 by chance, so the list stays sorted from near to
 * far. Shop 28 has no distance and shop 33 sells nothing, which gives the app both gaps to show.
 */
function makeShop(index: number): Sent<MerchantShop> {
  const { between, chance } = dice(`partner ${index}`)
  const [name, lineOfBusinessId, goods] = kinds[index % kinds.length]!
  return {
    id: 700 + index,
    logo: chance(0.9) || index < SECOND_PAGE ? picture('store', name + index) : '',
    shopName: `${name}（${streets[index % streets.length]}店）`,
    score: chance(0.8) ? (between(38, 50) / 10).toFixed(1) : undefined,
    distance: index === 28 ? undefined : 1234 + index * 360 + between(0, index && 300),
    number: between(0, 1600),
    lineOfBusinessId,
    commodityList: [...(index === 33 ? '' : goods).matchAll(/(\S+) ([\d.]+)/g)].map(([, dish = '', price], place) => ({
      img: place === 3 && index >= SECOND_PAGE ? undefined : picture('goods', dish),
      name: dish,
      details: place ? undefined : '到店出示会员码可用',
      ...priced(Number(price), (index + place) % 3),
    })),
  }
}

const shops = Array.from({ length: 45 }, (_, index) => makeShop(index))

// A shop matches by its own name or by that of one of its goods. A missing keyword counts as empty
// text, which every name includes.
on(getHomeShopPage, ({ data }) =>
  page(
    shops.filter(({ shopName, commodityList = [] }) =>
      [shopName, ...commodityList.map(({ name }) => name)].some(text => text?.includes(data.keyword ?? '')),
    ),
    data,
  ),
)
