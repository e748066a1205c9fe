import type { DecoItem, DecoPicture, DecoType } from '@/types'
import { fitting } from '@/utils/fitting'
import { isRecord, num, parseJson, readAnswer } from '@/utils/values'

const pictures = { data: [{}] }
const goods = { data: { info: [{}] } }

/**
 * For each kind of section, a sample of its lists. `fitting` compares a section with the sample and leaves out what has
 * another shape, since it could break the page. Sections of other kinds aren't shown.
 */
const shapes: Record<DecoType, object> = {
  top_cat_nav: pictures,
  lunbo: pictures,
  gonggao: {},
  nav: pictures,
  tupianzuhe: pictures,
  fzx: {},
  fzkb: {},
  tuijianshangpin: goods,
  dapei: goods,
  more_tab: { data: [{ info: [{}] }] },
  daily_promotion: { data: { info: [{}] } },
  hot_area: { area_list: [{}] },
}

const readList = (text: unknown): unknown[] => {
  const list = readAnswer(parseJson<unknown>(text, []))
  return Array.isArray(list) ? list.filter(isRecord) : []
}

export const isShown = ({ is_show }: Pick<DecoItem, 'is_show'>): boolean => num(is_show, 1) !== 0

/** Reads the sections of a page that an operator has put together. Gives an empty list when there are none. */
export const readDecoration = (text: string | undefined): DecoItem[] =>
  readList(text).flatMap(item => {
    const shape = shapes[(item as DecoItem).type]
    return shape ? ((fitting(item, shape) as DecoItem | undefined) ?? []) : []
  })

/** The picture that lies over a page when it opens. */
export const readOpeningPicture = (text: string | undefined): (DecoPicture & { imgUrl?: string }) | undefined =>
  readList(text)[0] as DecoPicture | undefined
