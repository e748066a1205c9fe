import { getDecoratedHome, getDecoratedTopic } from '@/api/mallApi'
import type { DecoGoods, Sent } from '@/types'
import { action, appPage, link } from '../control'
import { on, state } from '../kit'
import { home, plainTopic, wholeTopic } from '../mall/decorations'
import { goodsNamed, priceOf } from '../mall/stock'

/**
 * Name and goods, by the number of the decorated page. Goods stand in rows of two, and of each page an even number is on
 * sale, so that no row has a hole.
 */
const topics: Record<string, [string, string]> = {
  86: [
    '嘉岚农品专区',
    '若羌灰枣 阿克苏冰糖心苹果 薄皮核桃 和田玫瑰花酱 昭苏蜂蜜 吐鲁番葡萄干 木垒鹰嘴豆 精河枸杞 和田六星骏枣礼袋',
  ],
  87: [
    '行悦专区',
    '车载保温杯 折叠露营椅 行车记录仪 便携充气泵 记忆棉颈枕 应急启动电源 车载冰箱 强光手电 防滑手套 车载快充充电器 遮阳挡',
  ],
  88: ['常规促销', '玻璃水2L 湿巾80抽 矿泉水整箱 自热米饭 手机支架 毛巾三条装'],
}

const picked = (names: string) =>
  names.split(' ').map((name, index): Sent<DecoGoods> => {
    const { id, offShelf, products, picture } = goodsNamed(name)
    const [product] = products
    const price = priceOf(product!)
    return {
      state: offShelf ? 5 : 3,
      productId: product!.id,
      goodsId: id,
      goodsName: name,
      mainImage: picture(),
      goodsPrice: index % 2 ? String(price) : price,
      marketPrice: product!.marketPrice,
    }
  })

const [FARM, GEAR, USUAL] = [86, 87, 88]
const goodsOf = (topic: number) => picked(topics[topic]![1])

/** Gaps that real goods have now and then, by the place of the goods in their topic. */
const oddities: Record<number, Sent<DecoGoods>> = {
  2: { goodsPrice: undefined, productPrice: undefined },
  3: { mainImage: '' },
  5: { productId: undefined, goodsId: undefined },
}

const oddGoodsOf = (topic: number) => goodsOf(topic).map((goods, index) => ({ ...goods, ...oddities[index] }))

const decorated = state(() => ({ home: true }))

on(getDecoratedHome, () => ({
  data: JSON.stringify(decorated.home ? home(goodsOf(FARM), goodsOf(GEAR), goodsOf(USUAL)) : []),
  showTip: undefined,
}))

on(getDecoratedTopic, ({ data: { decoId } }) => {
  if (decoId === 'all')
    return { name: '全部板块', data: JSON.stringify(wholeTopic(oddGoodsOf(FARM), oddGoodsOf(GEAR))) }
  if (decoId === 'empty') return { name: '尚未装修', data: '' }
  const topic = topics[decoId]
  if (!topic) return null
  return { name: topic[0], data: JSON.stringify(plainTopic(topic[0], goodsOf(Number(decoId)))) }
})

link('Mall', 'A topic with every kind of section', appPage('pagesMall/view/topic/index', { id: 'all' }))
link('Mall', 'A topic without decoration', appPage('pagesMall/view/topic/index', { id: 'empty' }))
link('Mall', 'A topic that nobody knows', appPage('pagesMall/view/topic/index', { id: 'none' }))
action('Mall', 'undecorateMall', "Take the decoration of the mall's home away", () => void (decorated.home = false))
