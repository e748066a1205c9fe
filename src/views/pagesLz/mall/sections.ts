import { isShown } from '@/domain/decoration'
import type { DecoItem, DecoPicture, MallCategory } from '@/types'
import { pictureUrl } from '@/utils/pictures'

const MOST = 15

/** The entries for which the app sets the name itself, by their index. */
const named: Record<number, { name: string; img?: string }> = {
  13: { name: '文创周边', img: pictureUrl('mall/wenchuang-zhoubian.png') },
  14: { name: '卡券兑换' },
}

const isFilled = <Type extends 'top_cat_nav' | 'nav'>(item: DecoItem, type: Type): item is DecoItem<Type> =>
  item.type === type && isShown(item) && !!(item as DecoItem<Type>).data?.length

/** Gives the entries the app's own pictures. Those in `named` open the category of the mall that has their name. */
const withPictures = (entries: DecoPicture[], categories: MallCategory[]): DecoPicture[] =>
  entries.slice(0, MOST).map((entry, index) => {
    const img = pictureUrl(`mall/category-${String(index + 1).padStart(2, '0')}.png`)
    const own = named[index]
    if (!own) return { ...entry, img }
    const categoryId = categories.find(({ categoryName }) => categoryName === own.name)?.categoryId
    return { ...entry, img, ...own, url_type: 'category', info: { ...entry.info, categoryId } }
  })

/**
 * Puts the first banner and the first block of entries at the top of the mall's home. Further ones are left out, and so
 * are all carousels (`lunbo`).
 */
export function homeSections(items: DecoItem[], categories: MallCategory[]) {
  const banner = items.find(item => isFilled(item, 'top_cat_nav'))
  const nav = items.find(item => isFilled(item, 'nav'))
  return {
    top: [
      ...(banner ? [banner] : []),
      ...(nav ? [{ ...nav, data: withPictures(nav.data ?? [], categories) }] : []),
    ] satisfies DecoItem[],
    rest: items.filter(({ type }) => !['top_cat_nav', 'nav', 'lunbo'].includes(type)),
  }
}
