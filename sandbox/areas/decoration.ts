import { getDecoratedTopic } from '@/api/mallApi'
import type { DecoGoods, DecoItem, Sent } from '@/types'
import { on, Refusal } from '../kit'
import { goodsNamed, priceOf } from '../mall/stock'

/** Name and goods, by the number of the decorated page. */
const topics: Record<string, [string, string]> = {
  86: ['嘉岚农品专区', '若羌灰枣 阿克苏冰糖心苹果 薄皮核桃 和田玫瑰花酱 昭苏蜂蜜 吐鲁番葡萄干 木垒鹰嘴豆 精河枸杞'],
  87: [
    '行悦专区',
    '车载保温杯 折叠露营椅 行车记录仪 便携充气泵 记忆棉颈枕 应急启动电源 车载冰箱 强光手电 防滑手套 遮阳挡',
  ],
  88: ['常规促销', '玻璃水2L 湿巾80抽 矿泉水整箱 自热米饭 手机支架 毛巾三条装'],
}

/** What back ends leave out or hide now and then. */
const oddities: Record<number, Sent<DecoGoods>> = {
  2: { goodsPrice: undefined, productPrice: undefined },
  3: { mainImage: '' },
  5: { productId: undefined, goodsId: undefined },
}

const picked = (names: string) =>
  names.split(' ').map((name, index): Sent<DecoGoods> => {
    const { id, onSale, products, pictures } = goodsNamed(name)
    const [product] = products
    const price = priceOf(product!)
    return {
      state: onSale ? 3 : 5,
      productId: product!.id,
      goodsId: id,
      goodsName: name,
      mainImage: pictures[0],
      goodsPrice: index % 2 ? String(price) : price,
      marketPrice: product!.marketPrice,
      ...oddities[index],
    }
  })

on(getDecoratedTopic, ({ data: { decoId } }) => {
  const topic = topics[decoId]
  if (!topic) throw new Refusal('专题不存在', 255)
  const [name, names] = topic
  const goods = picked(names)
  const items: Sent<DecoItem>[] = [
    { type: 'lunbo', is_show: true, data: { info: [] } },
    { type: 'tuijianshangpin', is_show: true, data: { info: goods } },
    { type: 'tuijianshangpin', is_show: false, data: { info: goods } },
  ]
  return { name, data: JSON.stringify(items) }
})
