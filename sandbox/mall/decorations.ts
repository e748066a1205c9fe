/*
 * Builds the lists of sections that describe the mall's home and its topic pages, each section a
 * plain object whose `type` decides which other fields it has. The exported page builders take
 * goods that their caller has chosen and pass them to smaller builders for slides, posters and
 * goods lists. Link fields are spread straight into the item that carries them rather than nested
 * under a key. No state changes between calls, but the adverts and the home's entries are made
 * once, when the module loads, and later calls reuse them.
 */
import type { DecoGoods, DecoItem, DecoLink, DecoPicture, DecoType, Sent } from '@/types'
import { picture } from '../kit'
import { categoryNamed, offer } from './categories'
import { shopNamed } from './shops'

/**
 * Without an argument, this covers a section of whichever type, as the page lists need. With one,
 * such as `Section<'lunbo'>`, the compiler checks the fields that belong to that type.
 */
type Section<Type extends DecoType = DecoType> = Sent<DecoItem<Type>>
type Goods = Sent<DecoGoods>[]

/**
 * Picture addresses by the name of a topic or slide. Lookups fall back to another picture if a
 * name is absent, so a key that no longer matches its callers changes the picture without an
 * error.
 */
const adverts: Record<string, string> = {
  新疆特产: offer('新疆特产', '产地直发，一口天山', '若羌灰枣', '昭苏蜂蜜', '吐鲁番葡萄干'),
  嘉岚农品专区: offer('嘉岚农品', '从地头到车上', '苹果', '核桃', '枸杞'),
  行悦专区: offer('行悦专区', '一路用得上', '车载保温杯', '露营椅', '车载冰箱'),
  常规促销: offer('常规促销', '路上天天要用', '矿泉水', '湿巾', '毛巾'),
}
const banner = (name: string) => adverts[name] ?? picture('banner', name)

/**
 * The default for `img` is worked out only if the caller passes none; `plainTopic` passes its own,
 * since its fallback shows the topic's goods. The link comes last, so its fields would win over
 * those above it.
 */
const slide = (name: string, link: Sent<DecoLink>, img = banner(name)): Sent<DecoPicture> => ({
  name,
  img,
  width: 750,
  height: 320,
  ...link,
})

/**
 * Link fields to spread into a slide, an entry or a notice. They name their target in `url_type`,
 * while the links given to `poster` are written out with `link_type`, so the two forms can't be
 * swapped.
 */
export const to = {
  // The lookup happens when the link is made, which for `entries` is while the module loads. If it
  // finds nothing, `categoryId` is undefined and the link is still made.
  category: (name: string) => ({ url_type: 'category', info: { categoryId: categoryNamed(name)?.id } }),
  // The search word itself goes into `url`; there is no `info` here.
  keyword: (url: string) => ({ url_type: 'keyword', url }),
  topic: (decoId: number) => ({ url_type: 'topic', info: { decoId } }),
  shop: (storeId: number) => ({ url_type: 'store', info: { storeId } }),
  // For targets that need nothing but their type, such as 'price_activity' or 'point_center'.
  page: (url_type: string) => ({ url_type }),
  // Takes a whole goods record but keeps just the two ids, so that the record's other fields don't
  // end up in the item into which the link is spread.
  goods: ({ productId, goodsId }: Sent<DecoGoods>) => ({ url_type: 'goods', info: { productId, goodsId } }),
}

/**
 * The size is the same as that of the pictures from `slide`; change both together.
 */
const swipe = (...data: Sent<DecoPicture>[]): Section<'lunbo'> => ({
  type: 'lunbo',
  is_show: 1,
  width: 750,
  height: 320,
  data,
})

/**
 * `more` is spread last and replaces whole fields, without merging nested ones: a `data` in it
 * would drop `info`. For the home, a `goods_margin` of 10 replaces 8, a `page_margin` of 12
 * replaces 10, and `top_margin` is added.
 */
const recommended = (info: Goods, more: Partial<Section<'tuijianshangpin'>> = {}): Section<'tuijianshangpin'> => ({
  type: 'tuijianshangpin',
  is_show: 1,
  show_style: 'small',
  border_radius: 8,
  border_style: 'card-shadow',
  goods_margin: 8,
  page_margin: 10,
  isshow_sales: 1,
  cart_icon_type: 1,
  data: { info },
  ...more,
})

/** A picture over the whole width, of which each link has an equal part. */
const poster = (imgUrl: string, ...links: Sent<DecoLink>[]): Section<'hot_area'> => ({
  type: 'hot_area',
  is_show: 1,
  top_margin: 10,
  img_info: { imgUrl, width: 750, height: 290 },
  style: { padding: { left: 12, right: 12 }, borderRadius: { top: 8, bottom: 8 } },
  area_list: links.map((link, index) => ({
    startX_ratio: index / links.length,
    startY_ratio: 0,
    areaWidth_ratio: 1 / links.length,
    areaHeight_ratio: 1,
    ...link,
  })),
})

/**
 * The home's entries in the order in which they appear, as label and link. The label needn't be
 * the category's name: 文创 leads to 文创周边. There are 16 of them, more than the `page_num` of 10 that
 * `home` sets for its scrolling pages.
 */
const entries: [string, Sent<DecoLink>][] = [
  ['新疆特产', to.category('新疆特产')],
  ['米面粮油', to.category('米面粮油')],
  ['酒水饮品', to.category('酒水饮品')],
  ['汽车用品', to.category('汽车用品')],
  ['体育户外', to.category('体育户外')],
  ['家用电器', to.category('家用电器')],
  ['数码科技', to.category('数码科技')],
  ['全部分类', to.page('category')],
  ['限时特价', to.page('price_activity')],
  ['领券中心', to.page('voucher_center')],
  ['自营店铺', to.shop(101)],
  ['嘉岚农品', to.topic(86)],
  ['积分商城', to.page('point_center')],
  ['文创', to.category('文创周边')],
  ['卡券', to.page('voucher_center')],
  ['第十六个', to.page('url')],
]

/** The sections of the mall's home. */
export const home = (farm: Goods, gear: Goods, daily: Goods): Section[] => [
  {
    type: 'top_cat_nav',
    is_show: 1,
    width: 750,
    height: 320,
    data: [
      { ...slide('新疆特产', to.topic(86)), bg_color: '#c9462c' },
      { ...slide('会员专享', to.page('voucher_center')), bg_color: '#6a58d6' },
      { ...slide('路上来杯咖啡', to.keyword('咖啡')), bg_color: '#b27a35' },
    ],
  },
  {
    type: 'nav',
    is_show: 1,
    style_set: 'nav',
    icon_set: 'up',
    page_set: 'scroll',
    page_num: 10,
    slide: 44,
    top_margin: 10,
    data: entries.map(([name, link]) => ({ name, img: '', ...link })),
  },
  {
    type: 'gonggao',
    show_style: 'one',
    text: `全疆服务区自提点同步上新，途憩自营满 ${shopNamed('途憩自营').freeFrom} 元包邮；偏远地区配送时间可能延长 1 至 2 天。`,
    ...to.topic(88),
  },
  { type: 'daily_promotion', data: { title: '日用百货', data_type: 'goods', info: daily } },
  poster(
    offer('出发好物', '装满后备箱再上路', '车载保温杯', '充气泵', '毛巾'),
    { link_type: 'topic', info: { decoId: 87 } },
    { link_type: 'price_activity' },
  ),
  {
    type: 'more_tab',
    is_show: 1,
    border_radius: 8,
    top_margin: 10,
    // The mall's home shows the goods of all tabs as one list.
    data: [
      { title: '行车好物', sub_title: '一路安心', data_type: 'goods', info: gear.slice(0, 4) },
      { title: '有备无患', sub_title: '半路不慌', data_type: 'goods', info: gear.slice(4) },
    ],
  },
  poster(offer('天山味道', '产地直发到家', '葡萄干', '核桃', '枸杞'), { link_type: 'topic', info: { decoId: 86 } }),
  recommended(farm, { top_margin: 10, page_margin: 12, goods_margin: 10 }),
]

/** A topic as most are: a banner and its goods. */
export const plainTopic = (name: string, goods: Goods): Section[] => [
  swipe(
    slide(
      name,
      goods[0] ? to.goods(goods[0]) : to.page('url'),
      adverts[name] ?? offer(name, '一路用得上', ...goods.slice(0, 3).map(({ goodsName }) => goodsName ?? '')),
    ),
  ),
  recommended(goods),
  { ...recommended(goods), is_show: 0 },
]

/** A topic with most kinds of sections, some hidden or of an unknown style, and with goods whose records have gaps. */
export const wholeTopic = (farm: Goods, gear: Goods): Section[] => {
  // `farm` needs at least seven goods. The first two are used by name below, and `others` starts
  // at the third, so `others[4]` is `farm[6]`; with a shorter list, an undefined entry would get
  // among the recommended goods.
  const [first, second, ...others] = farm
  // Each name serves as label, search word and key to the picture. With style 4, 苹果 has no advert
  // and gets a goods picture, while 新疆特产 and 行悦专区 get their adverts. The section of style 8 is
  // written out below, because its items have two titles and a pair of pictures each.
  const combination = (sele_style: number, ...names: string[]): Section<'tupianzuhe'> => ({
    type: 'tupianzuhe',
    is_show: 1,
    sele_style,
    data: names.map(name => ({ name, img: adverts[name] ?? picture('goods', name), ...to.keyword(name) })),
  })
  // Changed goods are spread into new objects, so the records in `farm` keep their values for the
  // tabs and the daily promotion further down. The first goods is listed twice with the same ids
  // but at 19.9 and 15, so ids aren't unique within that list.
  return [
    {
      type: 'top_cat_nav',
      is_show: 0,
      width: 750,
      height: 320,
      data: [slide('新疆特产', to.goods(first!)), { name: '没有图片', ...to.page('url') }],
    },
    { type: 'gonggao', show_style: 'one', text: '这里有装修页的每一种板块。', ...to.keyword('灰枣') },
    { type: 'gonggao', show_style: 'two', text: '这种公告不显示' },
    {
      type: 'nav',
      is_show: 1,
      style_set: 'nav',
      icon_set: 'left',
      slide: 30,
      top_margin: 10,
      data: [
        { name: '限时特价', img: picture('goods', '若羌灰枣'), ...to.page('price_activity') },
        { name: '直播中心', img: picture('goods', '手机支架'), ...to.page('live_center') },
        { name: '抽奖', img: picture('goods', '车载冰箱'), ...to.page('draw') },
      ],
    },
    {
      type: 'nav',
      is_show: 1,
      style_set: 'tag-nav',
      icon_set: 'no-icon',
      data: ['干果', '蜂蜜', '杂粮', '鲜果'].map(name => ({ name, ...to.keyword(name) })),
    },
    combination(2, '若羌灰枣', '昭苏蜂蜜', '吐鲁番葡萄干'),
    combination(4, '苹果', '新疆特产', '行悦专区'),
    combination(5, '车载保温杯', '行悦专区', '常规促销', '充气泵'),
    combination(9, '没有这种排列'),
    {
      type: 'tupianzuhe',
      is_show: 1,
      sele_style: 8,
      data: ['特价', '新品', '榜单'].map(name => ({
        main_title: `${name}专区`,
        sub_title: '每天十点更新',
        ...to.keyword(name),
        img: [first!, second!].map(goods => ({ img: goods.mainImage, ...to.goods(goods) })),
      })),
    },
    { type: 'fzx', is_show: 1, val: 'dashed', color: '#cccccc', lrmargin: 10 },
    recommended(
      [
        { ...first!, isPromotion: true, promotionPrice: 19.9 },
        { ...first!, isPromotion: true, promotionPrice: 15 },
        { ...second!, state: 2, goodsName: '已经下架的商品' },
        { ...others[0]!, state: undefined },
        others[4]!,
        { ...others[1]!, goodsPrice: 0, productPrice: 12.5, goodsName: '<img src=x onerror=alert(1)>' },
      ],
      { show_style: 'list' },
    ),
    recommended(gear.slice(0, 1), { show_style: 'big', cart_icon_type: 3 }),
    recommended(gear, { show_style: 'unknown' }),
    {
      type: 'dapei',
      is_show: 1,
      top_margin: 10,
      dapei_title: '一车好物',
      dapei_img: banner('行悦专区'),
      dapei_desc: '出发前放进后备箱的几样东西',
      data: { info: gear },
    },
    { type: 'fzkb', id: 1, is_show: 1, text: 12 },
    {
      type: 'more_tab',
      is_show: 1,
      border_radius: 8,
      data: [
        { title: '特产', sub_title: '产地直发', data_type: 'goods', info: farm },
        { title: '车品', sub_title: '一路安心', data_type: 'goods', info: gear },
        { title: '直播', sub_title: '', data_type: 'live', info: [] },
      ],
    },
    { type: 'daily_promotion', data: { title: '日用百货', data_type: 'goods', info: farm } },
  ]
}
