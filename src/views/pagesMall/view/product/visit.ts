import { addFootprint, bindSpreader, countVideoClick } from '@/api/mallApi'
import { mallExtra } from '@/domain/mallTools'
import { isMallMember } from '@/domain/session'
import { zqfStatEvent } from '@/domain/statistics'
import { removeStorage } from '@/platform/storage'
import { decode, type Query } from '@/runtime'
import type { MallProduct } from '@/types'
import { num } from '@/utils/values'

type Entry = Query<'pagesMall/view/product/detail'>

/** Reads which product to show, and which member has shared it (`u`). Printed codes hold all of this in `scene`. */
export function readEntry({ scene, productId, goodsId, u }: Entry): Pick<Entry, 'productId' | 'goodsId' | 'u'> {
  if (!scene) return { productId, goodsId, u }
  const [product, goods, spreader] = decode(scene).split(',')
  return { productId: product, goodsId: goods, u: spreader }
}

/** Tells the mall whose link, or which video, has led to the page. */
export async function thankGuide({ videoId, goodsId }: Entry, spreaderMemberId?: string): Promise<void> {
  removeStorage('is_need_invoice')
  if (videoId) countVideoClick({ videoId, goodsId }).catch(() => {})
  if (num(spreaderMemberId) && (await isMallMember())) bindSpreader({ spreaderMemberId }).catch(() => {})
}

/** Reports that somebody has viewed a product. For members, also adds it to their history. */
export async function noteVisit({ productId }: MallProduct, goodsId?: string | number, storeId?: string | number) {
  zqfStatEvent({ behaviorType: 'gpv', goodsId, storeId })
  if (await isMallMember()) void mallExtra(addFootprint({ productId }))
}
