import { isShown } from '@/domain/decoration'
import type { DecoItem, DecoPicture, MallCategory } from '@/types'
import { pictureUrl } from '@/utils/pictures'

const MOST = 15

/** Entries that the app names itself, by their place. */
const named: Record<number, { name: string; img?: string }> = {
  13: { name: '文创周边', img: pictureUrl('mall/wenchuang-zhoubian.png') },
  14: { name: '卡券兑换' },
}

const isFilled = <Type extends 'top_cat_nav' | 'nav'>(item: DecoItem, type: Type): item is DecoItem<Type> =>
  item.type === type && isShown(item) && !!(item as DecoItem<Type>).data?.length

/** The entries with the app's own pictures; some lead to the category that has their name. */
const withPictures = (entries: DecoPicture[], categories: MallCategory[]): DecoPicture[] =>
  entries.slice(0, MOST).map((entry, index) => {
    const img = pictureUrl(`mall/category-${String(index + 1).padStart(2, '0')}.png`)
    const own = named[index]
    if (!own) return { ...entry, img }
    const categoryId = categories.find(({ categoryName }) => categoryName === own.name)?.categoryId
    return { ...entry, img, ...own, url_type: 'category', info: { ...entry.info, categoryId } }
  })

/** The first banner and the first entries of the mall's home stand at its top, and no other ones show. */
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
