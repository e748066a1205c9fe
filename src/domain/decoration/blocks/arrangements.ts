import type { DecoPicture } from '@/types'
import { num } from '@/utils/values'

/** A picture with its position and size in rpx. The page is 750 rpx wide. */
export interface Box {
  picture: DecoPicture
  x: number
  y: number
  width: number
  height: number
}

const GAP = 20
const half = 345
const third = (750 - 4 * GAP) / 3

/** The height of a picture divided by its width. A picture without a known size is treated as a square. */
const proportion = ({ width, height }: DecoPicture) =>
  num(width) > 0 && num(height) > 0 ? num(height) / num(width) : 1

type Place = Omit<Box, 'picture'>

const oneARow =
  (left: number, width: number, scale: number, gap: number) =>
  (pictures: DecoPicture[]): Place[] => {
    let y = gap
    return pictures.map(picture => {
      const height = scale * proportion(picture)
      const place = { x: left, y, width, height }
      y += height + gap
      return place
    })
  }

/** Lays boxes out in rows. The first picture of a row sets the height of the whole row. */
const rowsOf =
  (across: number, width: number, scale: number) =>
  (pictures: DecoPicture[]): Place[] => {
    let y = GAP
    return pictures.map((_, index) => {
      const height = scale * proportion(pictures[index - (index % across)]!)
      const place = { x: GAP + (index % across) * (width + GAP), y, width, height }
      if (index % across === across - 1) y += height + GAP
      return place
    })
  }

const at = (x: number, y: number, width: number, height: number): Place => ({ x, y, width, height })

const right = 2 * GAP + half
const short = 172.5

const arrangements: ((pictures: DecoPicture[]) => Place[])[] = [
  oneARow(15, 720, 750, 0),
  oneARow(GAP, 710, 710, GAP),
  rowsOf(2, half, half),
  rowsOf(3, third, 230),
  ([, ...further]) => [
    at(GAP, GAP, half, 365),
    ...further.map((_, index) => at(right, GAP + index * (short + GAP), half, short)),
  ],
  pictures => {
    const wide = 460
    let [x, y] = [GAP, GAP]
    return pictures.map((_, index) => {
      const width = index === 0 || index === 3 ? 230 : wide
      if (x + width > 750) [x, y] = [GAP, y + 230 + GAP]
      const place = at(x, y, width, 230)
      x += width + GAP
      return place
    })
  },
  () => [
    at(GAP, GAP, half, short),
    at(GAP, 2 * GAP + short, half, half),
    at(right, GAP, half, half),
    at(right, 2 * GAP + half, half, short),
  ],
  () => [
    ...[0, 1, 2, 3].map(index =>
      at(GAP + (index % 2) * (third + GAP), GAP + Math.floor(index / 2) * (third + GAP), third, third),
    ),
    at(GAP + 2 * (third + GAP), GAP, third, 2 * third + GAP),
  ],
]

/** Lays pictures out as an operator has chosen; an unknown arrangement shows none. */
export function arrange(style: number, pictures: DecoPicture[]): { boxes: Box[]; height: number } {
  const places = pictures.length ? (arrangements[style]?.(pictures) ?? []) : []
  const boxes = pictures.flatMap((picture, index) => (places[index] ? { picture, ...places[index] } : []))
  return { boxes, height: Math.max(0, ...boxes.map(({ y, height }) => y + height)) }
}
