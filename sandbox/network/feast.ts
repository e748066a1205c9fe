/** A store whose menu is long: 300 goods in 12 categories, two of which hold a single one. */
export const FEAST = '天山美食大院'

const meats = ['羊肉', '牛肉', '土鸡', '鸭肉', '鱼片', '虾仁', '豆腐', '牛筋', '羊排', '鸡翅']
const ways = ['家常', '香辣', '孜然', '葱爆', '红烧', '清炖']
const greens = ['黄瓜', '土豆丝', '茄子', '豆角', '西蓝花', '木耳', '莲藕', '菠菜', '白菜', '芹菜']
const fruits = ['石榴', '香梨', '哈密瓜', '西瓜', '葡萄', '苹果', '橙子', '柠檬', '小白杏', '草莓']

const each = (starts: string[], ends: string[]) => starts.flatMap(start => ends.map(end => start + end))

const plans: [name: string, count: number, goods: string[], price: number][] = [
  ['必点餐位', 2, ['每位餐具茶水', '每位儿童餐具'], 2],
  ['大院招牌', 10, meats.map(meat => `招牌${meat}锅`), 68],
  ['热炒', 60, each(ways, meats), 32],
  ['凉菜', 30, each(['凉拌', '蒜泥', '糖醋'], greens), 14],
  ['拌面', 40, each(['拉条子', '碎肉', '过油肉', '番茄'], greens).map(name => `${name}拌面`), 24],
  ['抓饭', 10, meats.map(meat => `${meat}抓饭`), 28],
  ['烤全羊', 1, ['烤全羊'], 1288],
  ['烧烤', 40, each(['炭烤', '红柳烤', '馕坑烤', '铁板烤'], meats), 12],
  ['汤羹', 20, each(['滋补', '酸辣'], meats).map(name => `${name}汤`), 26],
  ['馕与包子', 26, each(['烤包子·', '薄皮包子·', '芝麻馕·'], greens).slice(0, 26), 5],
  ['鲜榨果汁', 60, each(['鲜榨', '冰镇', '热饮', '蜂蜜', '薄荷', '双拼'], fruits).map(name => `${name}汁`), 15],
  ['打包盒', 1, ['打包盒'], 1],
]

export const feast = plans.map(([menuName, count, names, price], category) => ({
  menuName,
  isMust: category ? 0 : 1,
  goods: names.slice(0, count).map((name, index) => ({ name, price: price + (price > 5 ? index % 7 : 0) })),
}))

/** All of its goods. The tableware is the last of them, since lists show the first goods of a store. */
export const feastGoods = [...feast.slice(1), feast[0]!].flatMap(({ goods }) => goods)
