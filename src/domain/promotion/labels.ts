/*
 * Holds two-character and one-character names for the same promotion types.
 */
import { labels } from '@/utils/labels'

export const promotionTypeFilter = labels({ 1: '满减', 2: '折扣', 3: '抵扣', 5: '买送', 6: '特惠' })

export const promotionEasyTypeFilter = labels({ 1: '减', 2: '折', 3: '购', 5: '送', 6: '惠' })
