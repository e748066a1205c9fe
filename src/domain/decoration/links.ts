import { jump, pageUrl } from '@/runtime'
import { toast } from '@/platform/feedback'
import type { DecoLink } from '@/types'

/** `home` is the home of the mall, `page` a topic or the home of a shop. */
export type DecoVariant = 'home' | 'page'

interface LinkPlace {
  variant: DecoVariant
  /** Given on the page of a shop. A link to a search then finds only the shop's own goods. */
  storeId?: string | number
}

type Target = (link: DecoLink, place: LinkPlace) => string

const targets: Record<string, Target> = {
  goods: ({ info = {} }) =>
    pageUrl('pagesMall/view/product/detail', {
      productId: info.productId || info.defaultProductId,
      goodsId: info.goodsId,
    }),
  category: ({ info }) => pageUrl('pagesMall/view/category/category', { categoryId: info?.categoryId }),
  keyword: ({ url, link_value }, { storeId }) =>
    pageUrl('pagesMall/view/product/list', {
      keyword: storeId ? url || link_value : url,
      source: 'search',
      storeId,
    }),
  topic: ({ info }) => pageUrl('pagesMall/view/topic/index', { id: info?.decoId || info?.id }),
  voucher_center: () => pageUrl('pagesMall/view/coupon/couponCenter'),
  store: ({ info }) => pageUrl('pagesMall/view/store/shopHomePage', { vid: info?.storeId }),
  point_center: () => pageUrl('pagesMember/pointsmall/index'),
  sign_center: () => pageUrl('pagesMember/sign/index'),
  spreader_center: () => pageUrl('pagesMember/distribution/index'),
  draw: () => pageUrl('pages/welfare/index'),
  price_activity: () => pageUrl('pagesMall/view/moreproducts/priceactivity'),
}

/** Kinds of pages that the app doesn't have yet. */
const toCome =
  /^(o2o_topic|brand_home|seckill|ladder_group|presale|svideo_center|live_center|live|svideo|spell_group|rank|store_list)$/

/** Opens the target of a link on a page that an operator has put together. */
export function skipTo(link: DecoLink, place: LinkPlace): void {
  const type = link.url_type || link.link_type || ''
  if (link.localPath && place.variant === 'home') return jump(link.localPath)
  if (type === 'price_activity' && place.variant === 'page') return
  if (Object.hasOwn(targets, type)) jump(targets[type]!(link, place))
  else if (toCome.test(type)) toast('敬请期待')
}
