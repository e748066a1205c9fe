import type { MallGoods } from './mallGoods'
import type { Numeric } from './wire'

/** An item that an operator has picked for a page. Some have `name` and `img`, not `goodsName` and `goodsImage`. */
export interface DecoGoods extends MallGoods {
  name?: string
  img?: string
  isPromotion?: boolean
  promotionPrice?: Numeric
}

/** What a tap on a decorated page opens. */
export interface DecoLink {
  /** The kind of page that opens, such as "goods". Areas of a picture (`DecoZone`) have it in `link_type` instead. */
  url_type?: string
  link_type?: string
  /** A page of the app. On the mall's home, a tap opens this page, whatever `url_type` says. */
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

/** A part of a `tupianzuhe` section: a title with several pictures. Only one layout has such parts. */
export interface DecoCell extends DecoLink {
  main_title?: string
  sub_title?: string
  img?: DecoPicture[]
}

export interface DecoTab {
  title?: string
  sub_title?: string
  /** Only tabs of the type "goods" show their goods. The mall's home has no tabs: all goods show there in one list. */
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
  /** 1: each item shows how many pieces were sold. */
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
      /** 0 or false hides the section. The types in the list `always` in `HomeDeco.vue` can't be hidden. */
      is_show?: Numeric | boolean
      /** The space above and below, in units of 2 rpx. */
      top_margin?: Numeric
      bottom_margin?: Numeric
      color?: string
    } & DecoBlocks[Type]
  : never

/** A decorated page. */
export interface DecoPage {
  name?: string
  /** JSON: a list of `DecoItem`. Empty or "[]" if nothing is decorated. */
  data?: string
  /** JSON: a list of pictures. The first picture covers the page when the page opens. */
  showTip?: string
}
