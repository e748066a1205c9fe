/*
 * Lists goods written out one by one, then seven more built from short rows that differ mainly in
 * their `fate`. A row's position gives its id, from 1061 to 1067, and its sales, from 9 down to 3,
 * so a row put in between changes both for those after it. `as const` keeps each `fate` a literal,
 * as `Ware` demands. Only the row with `activityEnds` gets an activity, at 15 instead of 22.
 * `stock.ts` looks up the category and shop of each ware by name, so these must match exactly.
 */
import type { Ware } from './types'

/**
 * The shop of all rows with a `fate`, and of the free service and the goods with `onlyCombined`.
 * `talks.ts` gives the shop of this name its longest talk.
 */
const own = '途憩自营'

/**
 * Goods for trying out awkward cases, such as very long names, a hostile description or a price that changes during the
 * order. They stand at the end of each list.
 */
export const odd: Ware[] = [
  {
    id: 1041,
    name: '正宗新疆若羌树上自然吊干特级免洗灰枣红枣煲汤泡茶即食休闲零食孕妇老人儿童都爱吃的新货大颗粒五斤装家庭分享送礼年货礼盒包邮',
    look: '红枣 礼盒',
    brief: '年货节提前抢，下单就送枣夹核桃尝鲜装一份，数量有限送完为止',
    category: '红枣',
    shop: '和田大枣旗舰店',
    brand: '楼兰拾枣',
    price: 168,
    marketPrice: 268,
    gifts: ['枣夹核桃尝鲜装 100g', '手提礼袋', '新年红包封（福字款，颜色随机，送完为止）'],
    sales: 312,
    parameters: { 产地: '新疆若羌', 包装: '礼盒' },
    evaluations: 1,
  },
  {
    id: 1042,
    name: '<img src=x onerror=alert(1)>',
    look: '下野地西瓜',
    brief: '<b>店主还在学打字</b> & 先这样放着',
    category: '瓜与杏',
    shop: '新开张的果园小店',
    price: 45,
    description: 'hostile',
  },
  {
    id: 1059,
    name: '昭苏高原零添加冷榨一级菜籽油春油菜物理压榨农家自种自榨家用桶装五升厨房炒菜凉拌烘焙通用两桶组合装',
    look: '冷榨葵花籽油 5L',
    category: '葵花籽油',
    shop: '昭苏高原特色农产品产地直供（伊犁河谷总仓）官方旗舰店',
    price: 136,
    specs: { 规格: { '5L×2 桶（赠定量油壶、漏斗与防滑垫，破损包赔，冬季不冻）': 0 } },
    sales: 77,
  },
  {
    id: 1054,
    name: '车内空气检测（免费体验）',
    look: '洗车券',
    brief: '进站就测，十分钟出结果',
    category: '洗车服务',
    shop: own,
    price: 0,
    sales: 41,
    virtual: true,
  },
  {
    id: 1055,
    name: '大型家电以旧换新套装',
    look: '可视空气炸锅 5L',
    brief: '仅支持组合支付',
    category: '空气炸锅',
    shop: own,
    price: 399,
    sales: 12,
    onlyCombined: true,
  },
  ...(
    [
      ['露营灯（最后几盏）', '太阳能露营灯', '照明', 39, 'soldOut'],
      ['风光明信片 8 张', '新疆四季明信片 12 张', '明信片', 28, 'offShelf'],
      ['小毛驴挂件（特价即将结束）', '小毛驴钥匙扣', '钥匙扣', 22, 'activityEnds'],
      ['羊毛披肩', '艾德莱斯丝巾', '丝巾', 88, 'dearer'],
      ['纪念徽章（每人限购一枚）', '骆驼商队冰箱贴', '冰箱贴', 12, 'limited'],
      ['驿站盲盒（手慢无）', '大巴扎帆布包', '帆布包', 19.9, 'refused'],
      ['儿童小花帽', '手绣小花帽', '花帽', 29.9, 'refusedWithoutReason'],
    ] as const
  ).map(([name, look, category, price, fate], index): Ware => ({
    ...{ id: 1061 + index, name, look, category, price, fate, shop: own, sales: 9 - index },
    activity: fate === 'activityEnds' ? { price: 15, label: '限时特价' } : undefined,
  })),
]
