import type { FlashGoods } from '@/types'
import { listOf, num, parseJson } from '@/utils/values'

/** The first picture of a list that the back end sends as JSON. */
export const firstPicture = (icon?: string): string | undefined => listOf(parseJson<string[]>(icon, []))[0]

/** The first price of an item in the flash sale, with 起 ("from") behind it if there are others. */
export function flashPrice({ priceInfo }: FlashGoods): string {
  const [first, ...others] = listOf(priceInfo)
  const [yuan, points] = [num(first?.balance), num(first?.integral)]
  const texts: Record<number, string> = { 1: `${yuan}元`, 2: `${points}分`, 3: `${yuan}元+${points}分` }
  return (first ? (texts[num(first.type)] ?? '') : '0') + (others.length ? '起' : '')
}
