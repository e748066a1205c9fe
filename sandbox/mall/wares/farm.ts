/*
 * Builds the farm goods from compact tables instead of listing each one. `packed` turns a line of
 * `ranges` into one ware for each pack size, `families` keeps these sizes together, and `farm`
 * then lays them out size by size. Ids and activities are given last, because both depend on the
 * position in the final list. Adding or moving a line therefore shifts the ids of wares after it
 * and changes which ones have an activity.
 */
import { dice } from '../../network/dice'
import type { Ware } from './types'

/**
 * The price is that of the pack with factor 1. `origin` stands without 新疆, which `packed` puts
 * before it.
 */
type Line = [name: string, price: number, brief: string, origin: string]

/**
 * What a group of categories has in common. The keys of `lines` are category names, and `packs`
 * needs three entries, from small to large, since `farm` reads the sizes 0, 1 and 2 by position.
 */
interface Range {
  shops: string[]
  /** The packs, and how many times the price each of them costs. */
  packs: Record<string, number>
  keeps: string
  lines: Record<string, Line[]>
}

const ranges: Range[] = [
  {
    shops: ['天山特产馆', '和田大枣旗舰店', '嘉岚农品旗舰店'],
    packs: { '500g 袋装': 1, '1kg 家庭装': 1.86, '2kg 礼盒': 4.1 },
    keeps: '12 个月',
    lines: {
      红枣: [
        ['和田骏枣', 36, '个大皮薄，煮粥泡水都好', '和田'],
        ['且末灰枣', 32, '沙漠边上长的，口口拉丝', '且末'],
        ['阿克苏红枣', 28, '免洗即食，办公室常备', '阿克苏'],
        ['哈密大枣', 30, '日照十五小时，皮红肉软', '哈密'],
        ['枣夹核桃', 42, '去核灰枣夹整瓣核桃仁', '和田'],
        ['空心脆枣', 26, '低温脱水，咔嚓脆', '若羌'],
        ['奶香枣片', 24, '开车解馋，不粘牙', '若羌'],
      ],
      核桃: [
        ['叶城薄皮核桃', 34, '手捏即开，仁满不涩', '叶城'],
        ['温宿纸皮核桃', 38, '皮薄如纸，当年新果', '阿克苏'],
        ['烤核桃', 36, '果木慢烤，带焦香', '叶城'],
        ['琥珀核桃仁', 48, '裹一层薄糖，撒白芝麻', '阿克苏'],
        ['原味核桃仁', 52, '不加一滴油', '叶城'],
      ],
      巴旦木: [
        ['莎车巴旦木', 56, '纸皮手剥，越嚼越香', '莎车'],
        ['奶香巴旦木', 58, '牛奶浸过再烘，满口奶香', '莎车'],
        ['盐焗巴旦木', 57, '淡淡咸，停不下来', '莎车'],
        ['巴旦木仁', 72, '烘焙与早餐的好搭档', '莎车'],
      ],
      葡萄干: [
        ['绿宝石葡萄干', 26, '晾房阴干，绿而不染', '吐鲁番'],
        ['黑加仑葡萄干', 28, '酸甜有嚼劲', '吐鲁番'],
        ['玫瑰香葡萄干', 32, '一打开就是玫瑰香', '吐鲁番'],
        ['红香妃葡萄干', 30, '颗颗饱满，甜而不腻', '吐鲁番'],
        ['四色葡萄干', 29, '一袋尝遍四个品种', '吐鲁番'],
      ],
      果脯果干: [
        ['小白杏干', 33, '不加糖，酸甜刚好', '轮台'],
        ['树上吊干杏', 39, '挂在枝头自然风干', '伊犁'],
        ['无花果干', 45, '阿图什的糖包子', '阿图什'],
        ['桑葚干', 36, '黑桑手采，泡水也行', '库车'],
        ['哈密瓜干', 34, '一斤干果十斤瓜', '哈密'],
        ['西梅干', 38, '长途坐车，肠胃轻松', '喀什'],
      ],
      瓜子豆类: [
        ['香酥鹰嘴豆', 18, '低脂高蛋白，越嚼越香', '木垒'],
        ['焦糖葵花籽', 15, '大颗粒，不脏手', '昌吉'],
        ['原味南瓜子', 22, '自然开口，仁绿肉厚', '昌吉'],
        ['喀什开心果', 68, '自然开口，不漂白', '喀什'],
        ['黑瓜子', 20, '打瓜籽，咸香入味', '塔城'],
      ],
    },
  },
  {
    shops: ['天山特产馆', '嘉岚农品旗舰店'],
    packs: { '100g 袋装': 1, '250g 罐装': 2.3, '500g 礼盒': 4.8 },
    keeps: '18 个月',
    lines: {
      枸杞: [
        ['精河红枸杞', 22, '头茬大果，免洗直泡', '精河'],
        ['柴达木黑枸杞', 58, '温水一泡就变蓝', '精河'],
        ['枸杞原浆', 46, '鲜果榨汁，一天一袋', '精河'],
      ],
      花草茶: [
        ['昆仑雪菊', 36, '三千米高山，汤色红亮', '和田'],
        ['和田玫瑰花茶', 32, '含苞时采，朵朵完整', '和田'],
        ['薰衣草花茶', 24, '睡前一杯，安安静静', '伊犁'],
        ['罗布麻叶茶', 28, '罗布泊边的老味道', '尉犁'],
      ],
    },
  },
  {
    shops: ['嘉岚农品旗舰店', '天山特产馆'],
    packs: { '250g 瓶装': 1, '500g 瓶装': 1.8, '1kg 礼盒': 3.9 },
    keeps: '24 个月',
    lines: {
      蜂蜜: [
        ['伊犁黑蜂蜂蜜', 39, '尼勒克山花蜜，自然结晶', '伊犁'],
        ['薰衣草蜂蜜', 42, '六月花海里采的', '伊犁'],
        ['党参蜂蜜', 36, '入口绵，回味带药香', '昭苏'],
      ],
      果酱: [
        ['无花果果酱', 26, '看得见果肉，抹馕正好', '阿图什'],
        ['沙棘果酱', 24, '酸得过瘾，兑水就是果汁', '阿勒泰'],
        ['杏子果酱', 22, '小白杏熬的，少糖', '轮台'],
      ],
    },
  },
  {
    shops: ['伊水牧歌奶品店'],
    packs: { '250g 袋装': 1, '500g 家庭装': 1.9, '1kg 礼盒': 4 },
    keeps: '9 个月',
    lines: {
      奶酪奶疙瘩: [
        ['伊犁酸奶疙瘩', 28, '牧民家的零食，越嚼越香', '伊犁'],
        ['甜味奶疙瘩', 29, '第一次吃就选它', '伊犁'],
        ['手撕奶酪条', 34, '一撕一条丝，孩子爱吃', '昭苏'],
      ],
      奶粉: [
        ['全脂驼奶粉', 128, '准噶尔双峰驼，一罐一码', '阿勒泰'],
        ['高原牛奶粉', 48, '七斤鲜奶一斤粉', '昭苏'],
        ['新疆奶茶粉', 26, '咸甜两味，热水一冲', '伊犁'],
      ],
      牛羊肉干: [
        ['风干牛肉干', 68, '三斤鲜肉一斤干', '昭苏'],
        ['手撕羊肉干', 72, '孜然味，配茶最好', '阿勒泰'],
        ['麻辣牛肉脯', 52, '薄切现烤，微辣回甜', '伊犁'],
      ],
    },
  },
  {
    shops: ['库车馕城', '嘉岚农品旗舰店'],
    packs: { '3 份装': 1, '6 份装': 1.85, '12 份礼盒': 3.9 },
    keeps: '60 天',
    lines: {
      馕: [
        ['芝麻小油馕', 15, '馕坑现打，真空锁香', '库车'],
        ['玫瑰花酱馕', 22, '咬开就是和田玫瑰', '和田'],
        ['皮牙子辣馕', 18, '洋葱辣子，烤得焦香', '库车'],
        ['核桃仁厚馕', 24, '一层核桃一层馕', '叶城'],
      ],
      米粉拌面: [
        ['新疆炒米粉', 26, '芹菜牛肉酱包，够辣', '乌鲁木齐'],
        ['过油肉拌面', 28, '手工拉条子，水开八分钟', '奇台'],
        ['椒麻凉面', 19, '不用煮，拌开就吃', '乌鲁木齐'],
      ],
    },
  },
  {
    shops: ['嘉岚农品旗舰店', '新开张的果园小店', '天山特产馆'],
    packs: { '3 斤装': 1, '5 斤装': 1.55, '10 斤礼盒': 3.1 },
    keeps: '冷藏 15 天',
    lines: {
      苹果香梨: [
        ['红旗坡苹果', 32, '切开有糖心，不打蜡', '阿克苏'],
        ['库尔勒香梨', 35, '皮薄多汁，无渣', '库尔勒'],
      ],
      葡萄石榴: [
        ['吐鲁番无核白葡萄', 36, '清晨采，当天发', '吐鲁番'],
        ['皮亚曼石榴', 42, '一颗半斤，粒粒透红', '和田'],
      ],
      瓜与杏: [
        ['西州蜜哈密瓜', 38, '橙肉脆甜，熟了才摘', '哈密'],
        ['轮台小白杏', 45, '一年只有二十天', '轮台'],
        ['下野地西瓜', 26, '沙地长的，又沙又甜', '石河子'],
        ['石河子蟠桃', 48, '皮一撕就掉', '石河子'],
      ],
    },
  },
]

/**
 * A shop may be missing here, as 新开张的果园小店 is; its wares then have no brand.
 */
const brands: Record<string, string[]> = {
  天山特产馆: ['丝路果园', '昆仑拾味', '塔河人家'],
  和田大枣旗舰店: ['楼兰拾枣'],
  嘉岚农品旗舰店: ['嘉岚农品', '塔河人家'],
  伊水牧歌奶品店: ['伊水牧歌'],
  库车馕城: ['馕小匠'],
}

/**
 * Ids run on from here without gaps: 69 lines in three sizes give 2001 to 2207. 和田骏枣, the first
 * line, gets 2001, 2070 and 2139. Product ids are derived from these numbers in `stock.ts`, so
 * they must not overlap with those of other wares.
 */
const FIRST_ID = 2001

/**
 * Rounds to a whole number and takes off 0.1: 36 × 1.86 = 66.96 becomes 67, then 66.9. A price
 * below 0.5 would come out negative.
 */
const priceTag = (price: number) => Math.round(price) - 0.1

/**
 * Makes separate wares of the packs, not specifications of one. Shop and brand are drawn once, so
 * all sizes of a line share them, while sales, offers, evaluations and further prices are drawn
 * for each pack. The second offer is drawn only if the first one fails, so a ware has one offer at
 * most.
 */
function packed({ packs, shops, keeps }: Range, category: string, [name, price, brief, origin]: Line) {
  const draw = dice(name)
  const shop = draw.pick(shops)
  const brand = brands[shop] && draw.pick(brands[shop])
  return Object.entries(packs).map(([pack, times]): Omit<Ware, 'id'> => {
    // The amount at the start of the pack's name: "500g" of "500g 袋装", or "3 斤" of "3 斤装". `look`
    // leaves it out, so that pictures are drawn without the size. It also settles the packaging if
    // the name has no 礼盒, 罐装 or 瓶装: 斤 means a box, anything else a bag. Without a match it is
    // empty, and `look` keeps the whole name.
    const [amount = ''] = /^\d+ ?(k?g|份|斤)/.exec(pack) ?? []
    return {
      name: `${name} ${pack}`,
      look: `${name} ${pack.slice(amount.length).trim()}`,
      brief,
      category,
      shop,
      brand,
      price: priceTag(price * times),
      marketPrice: draw.chance(0.4) ? priceTag(price * times * 1.25) : undefined,
      superPrice: draw.chance(0.2) ? priceTag(price * times * 0.92) : undefined,
      sales: draw.between(0, draw.pick([60, 900, 6000, 24000])),
      offers: draw.chance(0.15) ? [[201, '满99减10']] : draw.chance(0.06) ? [[202, '第二件半价']] : undefined,
      parameters: {
        产地: `新疆${origin}`,
        净含量: amount,
        包装: ['礼盒', '罐装', '瓶装'].find(kind => pack.includes(kind)) ?? (amount.includes('斤') ? '箱装' : '袋装'),
        保质期: keeps,
        ...(draw.chance(0.5) && { 贮存方法: '阴凉干燥处，开封后密封' }),
      },
      evaluations: draw.chance(0.3) ? 0 : draw.between(1, 24),
    }
  })
}

/**
 * One array for each line, with its wares in the order of `packs`. That order holds because the
 * names of packs aren't integer keys, which objects would sort.
 */
const families = ranges.flatMap(range =>
  Object.entries(range.lines).flatMap(([category, lines]) => lines.map(line => packed(range, category, line))),
)

function activityFor(index: number, { price }: Pick<Ware, 'price'>): Ware['activity'] {
  // Every tenth ware has an activity, beginning with index 4: 枣夹核桃 at 41.9, for which 41.9 × 0.8 =
  // 33.52 becomes 33.9.
  if (index % 10 !== 4) return
  // Labels repeat after three rounds and stocks after four, so all twelve pairs occur. Index 14 is
  // round 1, with 产地直降 and a stock of 0, which leaves no pieces to buy; index 4 is round 0, whose
  // undefined stock sets no limit of its own.
  const round = Math.floor(index / 10)
  return {
    label: ['限时特价', '产地直降', undefined][round % 3],
    price: priceTag(price * 0.8),
    stock: [undefined, 0, 36, 208][round % 4],
  }
}

/** The small packs of everything first, then the larger ones, so that a list doesn't show one thing three times over. */
export const farm: Ware[] = [0, 1, 2]
  .flatMap(size => families.map(sizes => sizes[size]!))
  .map((ware, index) => ({ id: FIRST_ID + index, ...ware, activity: activityFor(index, ware) }))
