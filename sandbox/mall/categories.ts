import { picture } from '../kit'

export interface Category {
  id: number
  name: string
  children: Category[]
}

const names = {
  新疆特产: {
    干果坚果: ['红枣', '核桃', '巴旦木', '葡萄干', '果脯果干', '瓜子豆类'],
    枸杞花茶: ['枸杞', '花草茶'],
    蜂蜜果酱: ['蜂蜜', '果酱'],
    奶品肉干: ['奶酪奶疙瘩', '奶粉', '牛羊肉干'],
    馕与面点: ['馕', '米粉拌面'],
    时令鲜果: ['苹果香梨', '葡萄石榴', '瓜与杏'],
  },
  汽车用品: {
    车载电器: ['行车记录仪', '车载冰箱', '充气泵', '启动电源', '车载充电器'],
    车内用品: ['保温杯', '颈枕腰靠', '遮阳挡', '手机支架', '香薰收纳'],
    应急装备: ['警示灭火', '拖车工具'],
    养护清洁: ['玻璃水', '清洁用品'],
    改装配件: [],
  },
  酒水饮品: { 水与饮料: ['矿泉水', '果汁', '功能饮料'], 咖啡奶茶: ['咖啡', '奶茶'] },
  米面粮油: { 米面杂粮: ['大米', '面粉', '杂粮'], 食用油: ['葵花籽油', '胡麻油'], 方便速食: ['自热饭', '泡面'] },
  文创周边: { 旅途纪念: ['冰箱贴', '明信片', '钥匙扣'], 手作织物: ['丝巾', '帆布包', '花帽'] },
  家用电器: { 厨房帮手: ['电热水壶', '电饭煲', '空气炸锅'], 生活电器: ['吹风机', '加湿器'] },
  数码科技: { 手机配件: ['数据线', '充电宝'], 影音穿戴: ['耳机', '音箱', '手表'] },
  体育户外: { 露营装备: ['桌椅', '帐篷睡袋', '炉具', '照明'], 出行防护: ['手套', '毛巾'] },
  卡券兑换: { 到店服务: ['洗车服务'], 会员卡: ['视频会员'] },
  节令礼品: [],
}

/** Three levels: 1 holds 101, which holds 10101. */
const tree = (names: object, outer = 0): Category[] =>
  Object.entries(names).map(([place, inner], index) => {
    const id = outer * 100 + index + 1
    return typeof inner === 'string'
      ? { id, name: inner, children: [] }
      : { id, name: place, children: tree(inner, id) }
  })

export const categories = tree(names)

export const allCategories = categories.flatMap(first => [
  first,
  ...first.children.flatMap(second => [second, ...second.children]),
])

export const categoryNamed = (name: string) => allCategories.find(category => category.name === name)!
export const categoryWithId = (id: unknown) => allCategories.find(category => String(category.id) === String(id))

/** Whether the first category lies in the second one, or is it. */
export const isWithin = (id: number, outer: unknown): boolean =>
  !outer || String(id) === String(outer) || (id > 99 && isWithin(Math.floor(id / 100), outer))

/** An advertisement: its title, some words and the things that it shows. */
export const offer = (...words: string[]) => picture('offer', words.join('~'))

/**
 * The advertisements of a category: a single picture, or JSON with several. Where `imgUrl` is empty, the mall's staff
 * have removed the picture.
 */
export const picturesOf: Record<string, string> = {
  新疆特产: JSON.stringify([
    {
      imgUrl: offer('新疆特产', '产地直发，一口天山', '若羌灰枣', '昭苏蜂蜜', '吐鲁番葡萄干'),
      url_type: 'keyword',
      url: '灰枣',
    },
    {
      imgUrl: offer('时令鲜果', '早上摘，当天发', '苹果', '哈密瓜', '葡萄'),
      url_type: 'category',
      info: { categoryId: 1 },
    },
  ]),
  汽车用品: JSON.stringify([
    { imgUrl: offer('行车好物', '出发前备齐', '车载冰箱', '充气泵', '灭火器'), url_type: 'price_activity' },
    { imgUrl: '' },
  ]),
  酒水饮品: offer('路上喝点', '累了先歇一会儿', '石榴汁', '矿泉水', '咖啡'),
}
