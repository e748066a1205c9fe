import type { MallGoods } from './mallGoods'
import type { Numeric } from './wire'

/** A goods that an operator has picked; some write its name and picture in short. */
export interface DecoGoods extends MallGoods {
  name?: string
  img?: string
  isPromotion?: boolean
  promotionPrice?: Numeric
}

/** Where a tap on a decorated page leads. */
export interface DecoLink {
  /** What kind of page it is; hot zones write it as `link_type`. */
  url_type?: string
  link_type?: string
  /** On the mall's home, a page of the app, whatever kind is named. */
  localPath?: string
  url?: string
  link_value?: string
  info?: {
    productId?: string | number
    defaultProductId?: string | number
    goodsId?: string | number
    categoryId?: string | number
    decoId?: string | number
    id?: string | number
    storeId?: string | number
  }
}

export interface DecoPicture extends DecoLink {
  img?: string
  name?: string
  width?: Numeric
  height?: Numeric
  bg_color?: string
}

/** A cell with texts and pictures of its own. */
export interface DecoCell extends DecoLink {
  main_title?: string
  sub_title?: string
  img?: DecoPicture[]
}

export interface DecoTab {
  title?: string
  sub_title?: string
  /** Only "goods" is drawn. */
  data_type?: string
  info?: DecoGoods[]
  cart_icon_type?: Numeric
}

export interface DecoZone extends DecoLink {
  startX_ratio?: Numeric
  startY_ratio?: Numeric
  areaWidth_ratio?: Numeric
  areaHeight_ratio?: Numeric
}

/** What a list of goods on a decorated page looks like. */
export interface DecoGoodsStyle {
  border_radius?: Numeric
  border_style?: string
  goods_margin?: Numeric
  page_margin?: Numeric
  /** 1 when each goods says how many were sold. */
  isshow_sales?: Numeric
  cart_icon_type?: Numeric
}

interface Pictures {
  data?: DecoPicture[]
  width?: Numeric
  height?: Numeric
}

interface DecoBlocks {
  top_cat_nav: Pictures & { swiper_bg_style?: Numeric }
  lunbo: Pictures
  gonggao: DecoLink & { show_style?: string; text?: string }
  nav: {
    data?: DecoPicture[]
    style_set?: string
    icon_set?: string
    page_set?: string
    page_num?: Numeric
    slide?: Numeric
  }
  tupianzuhe: { sele_style?: Numeric; data?: (DecoPicture | DecoCell)[] }
  fzx: { tbmargin?: Numeric; lrmargin?: Numeric; val?: string; bg_color?: string }
  fzkb: { id?: string | number; text?: Numeric }
  tuijianshangpin: DecoGoodsStyle & { show_style?: string; data?: { info?: DecoGoods[] } }
  dapei: { dapei_title?: string; dapei_img?: string; dapei_desc?: string; data?: { info?: DecoGoods[] } }
  more_tab: { data?: DecoTab[]; border_radius?: Numeric }
  daily_promotion: { data?: DecoTab }
  hot_area: {
    img_info?: { imgUrl?: string; width?: Numeric; height?: Numeric }
    area_list?: DecoZone[]
    style?: {
      padding?: { top?: Numeric; right?: Numeric; bottom?: Numeric; left?: Numeric }
      borderRadius?: { top?: Numeric; bottom?: Numeric }
      bgColor?: string
    }
  }
}

export type DecoType = keyof DecoBlocks

/** A section of a decorated page. */
export type DecoItem<Type extends DecoType = DecoType> = Type extends unknown
  ? {
      type: Type
      /** 0 hides it. */
      is_show?: Numeric | boolean
      /** The room above and below, in halves of the app's lengths. */
      top_margin?: Numeric
      bottom_margin?: Numeric
      color?: string
    } & DecoBlocks[Type]
  : never

/** A decorated page. */
export interface DecoPage {
  name?: string
  /** JSON: a list of `DecoItem`; empty or "[]" where nothing is decorated. */
  data?: string
  /** JSON: a list of pictures that lie over the page when it opens. */
  showTip?: string
}
