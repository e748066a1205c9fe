import { addFootprint, bindSpreader, countVideoClick } from '@/api/mallApi'
import { mallExtra } from '@/domain/mallTools'
import { isMallMember } from '@/domain/session'
import { zqfStatEvent } from '@/domain/statistics'
import { removeStorage } from '@/platform/storage'
import { decode, type Query } from '@/runtime'
import type { MallProduct } from '@/types'
import { num } from '@/utils/values'

type Entry = Query<'pagesMall/view/product/detail'>

/** What the page is asked for: a product, and who has recommended it. A printed code holds all of it in one text. */
export function readEntry({ scene, productId, goodsId, u }: Entry): Pick<Entry, 'productId' | 'goodsId' | 'u'> {
  if (!scene) return { productId, goodsId, u }
  const [product, goods, spreader] = decode(scene).split(',')
  return { productId: product, goodsId: goods, u: spreader }
}

/** Tells the mall by whom, or by which video, somebody was led to the page. */
export async function thankGuide({ videoId, goodsId }: Entry, spreaderMemberId?: string): Promise<void> {
  removeStorage('is_need_invoice')
  if (videoId) countVideoClick({ videoId, goodsId }).catch(() => {})
  if (num(spreaderMemberId) && (await isMallMember())) bindSpreader({ spreaderMemberId }).catch(() => {})
}

/** Notes that a product was looked at; only members have a history. */
export async function noteVisit({ productId }: MallProduct, goodsId?: string | number, storeId?: string | number) {
  zqfStatEvent({ behaviorType: 'gpv', goodsId, storeId })
  if (await isMallMember()) void mallExtra(addFootprint({ productId }))
}
