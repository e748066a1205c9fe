import { getDecoratedTopic } from '@/api/mallApi'
import type { DecoGoods, DecoItem, Sent } from '@/types'
import { on, picture, Refusal } from '../kit'

/** Name and goods with their prices, by the number of the decorated page. */
const topics: Record<string, [string, string]> = {
  86: [
    '嘉岚农品专区',
    '若羌灰枣 39.9 阿克苏冰糖心苹果 58 薄皮核桃 45 和田玫瑰花酱 26.5 昭苏蜂蜜 68 吐鲁番葡萄干 32 木垒鹰嘴豆 19.9 精河枸杞 49',
  ],
  87: [
    '行悦专区',
    '车载保温杯 89 折叠露营椅 129 行车记录仪 399 便携充气泵 168.5 记忆棉颈枕 59 应急启动电源 259 车载冰箱 599 强光手电 45 防滑手套 19.9 遮阳挡 35',
  ],
  88: ['常规促销', '玻璃水2L 9.9 湿巾80抽 6.5 矿泉水整箱 24 自热米饭 15.8 手机支架 29 毛巾三条装 19'],
}

/** What back ends leave out or hide now and then. */
const oddities: Record<number, Sent<DecoGoods>> = {
  2: { goodsPrice: undefined, productPrice: undefined },
  3: { mainImage: '' },
  4: { state: 2 },
  5: { productId: undefined, goodsId: undefined },
}

function goodsOf(topic: string, list: string): Sent<DecoGoods>[] {
  return [...list.matchAll(/(\S+) ([\d.]+)/g)].map(([, goodsName = '', price], index) => ({
    state: 3,
    productId: Number(topic) * 1000 + index,
    goodsId: Number(topic) * 100 + index,
    goodsName,
    mainImage: picture('goods', goodsName),
    goodsPrice: index % 2 ? price : Number(price),
    marketPrice: Math.ceil(Number(price) * 1.3),
    ...oddities[index],
  }))
}

on(getDecoratedTopic, ({ data: { decoId } }) => {
  const topic = topics[decoId]
  if (!topic) throw new Refusal('专题不存在', 255)
  const [name, list] = topic
  const goods = goodsOf(decoId, list)
  const items: Sent<DecoItem>[] = [
    { type: 'lunbo', is_show: true, data: { info: [] } },
    { type: 'tuijianshangpin', is_show: true, data: { info: goods } },
    { type: 'tuijianshangpin', is_show: false, data: { info: goods } },
  ]
  return { name, data: JSON.stringify(items) }
})
