import { isShown } from '@/domain/decoration'
import type { DecoItem, DecoPicture, MallCategory } from '@/types'
import { pictureUrl } from '@/utils/pictures'

const MOST = 15

/** The links on the mall's home whose name the app sets itself. The key is the index of the link. */
const named: Record<number, { name: string; img?: string }> = {
  13: { name: '文创周边', img: pictureUrl('mall/wenchuang-zhoubian.png') },
  14: { name: '卡券兑换' },
}

const isFilled = <Type extends 'top_cat_nav' | 'nav'>(item: DecoItem, type: Type): item is DecoItem<Type> =>
  item.type === type && isShown(item) && !!(item as DecoItem<Type>).data?.length

/** Replaces the links' pictures with the app's own. A link in `named` opens the mall category with the same name. */
const withPictures = (entries: DecoPicture[], categories: MallCategory[]): DecoPicture[] =>
  entries.slice(0, MOST).map((entry, index) => {
    const img = pictureUrl(`mall/category-${String(index + 1).padStart(2, '0')}.png`)
    const own = named[index]
    if (!own) return { ...entry, img }
    const categoryId = categories.find(({ categoryName }) => categoryName === own.name)?.categoryId
    return { ...entry, img, ...own, url_type: 'category', info: { ...entry.info, categoryId } }
  })

/** Puts the first banner and block of links at the top of the mall's home. Leaves out further ones and carousels. */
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
