import type { CardLook } from '@/domain/mallGoods'
import type { DecoGoodsStyle } from '@/types'
import { num } from '@/utils/values'

const frames: Record<string, string> = { border_eee: 'border', 'card-shadow': 'shadow-card' }

/** Reads from an operator's settings how the goods in a section should look. */
export const cardLook = ({
  border_radius,
  border_style = '',
  goods_margin,
  isshow_sales,
}: DecoGoodsStyle): CardLook => ({
  radius: `${num(border_radius)}px`,
  frame: frames[border_style] ?? '',
  gap: `${num(goods_margin, 10)}px`,
  showsSales: num(isshow_sales) === 1,
})
