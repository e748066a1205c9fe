import { labels } from '@/utils/labels'
import { hasValue, type Readable } from '@/utils/values'

const categoryLabel = labels({
  0: '品质正餐',
  1: '特色小吃',
  2: '品质零售',
  3: '甜点饮料',
  4: '精品水果',
  5: '住宿酒店',
  6: '线上商城',
  7: '佳禾农品',
})

/** The label of a store's category, "-" for none. */
export const classify = (category: Readable): string => (hasValue(category) ? categoryLabel(category) : '-')

const pictures = labels(
  {
    0: 'home/goodsLogo5.png',
    1: 'home/goodsLogo4.png',
    3: 'home/goodsLogo3.png',
    4: 'home/goodsLogo2.png',
    5: 'home/goodsLogo1.png',
  },
  'home/goodsLogo.png',
)

/** The default picture of a category, for goods and stores without a picture. */
export const getDefaultImage = (category: Readable): string => pictures(category)
