import { dice } from '../network/dice'
import { box, disc, downwards, drawing, line, shaded, shape, sign, times } from './drawing'
import type { Glyph } from './glyphs'

const trades: [RegExp, Glyph, string][] = [
  [/面|鸡|宴|餐|饭|汤|食|厨|菜/, 'bowl', '#ff6b45'],
  [/肉|小吃|凉皮|烤|串/, 'plate', '#e0742f'],
  [/茶|鲜榨|咖啡|饮/, 'cup', '#2f9e8a'],
  [/瓜|果/, 'fruit', '#58a74d'],
  [/房|宿|酒店/, 'bed', '#5a72c4'],
  [/农|特产/, 'gift', '#b7793a'],
  [/车/, 'wrench', '#56627a'],
  [/./, 'bag', '#3f86d8'],
]

const tradeOf = (name: string) => trades.find(([words]) => words.test(name))!

/** A shop front with the awning of its trade. */
export function store(name: string) {
  const draw = dice(name)
  const [, glyph, colour] = tradeOf(name)
  const wall = draw.pick(['#fff4e6', '#fdf0ea', '#eef4f7', '#f6f1e7'])
  const strip = (index: number) =>
    shape(`M${40 + index * 40} 140h40v52a20 20 0 0 1-40 0Z`, index % 2 ? '#ffffff' : colour)
  return drawing(
    400,
    400,
    shaded(['#cfe8f7', '#f7efe2'], fill => box(0, 0, 400, 400, fill), downwards) +
      box(0, 348, 400, 52, '#d9d2c5') +
      box(52, 60, 296, 290, wall) +
      box(40, 60, 320, 82, colour, 10) +
      disc(200, 101, 33, '#fff') +
      sign(glyph, colour, 44, 178, 79) +
      shaded(['#ffe9b8', '#ffcf8a'], fill => box(76, 214, 140, 96, fill, 6), downwards) +
      line('M76 262h140M146 214v96', wall, 5) +
      times(3, index => disc(100 + index * 46, 252, 9, draw.pick(['#ff8a5c', '#7bbf6a', '#f6c453', '#e86f6f']))) +
      box(240, 214, 84, 136, '#7a5a48', 6) +
      shaded(['#bfe0f2', '#e6f3fa'], fill => box(250, 226, 64, 76, fill, 4)) +
      disc(252, 318, 4, '#f6d79a') +
      times(8, strip) +
      times(2, index => disc(70 + index * 160, 334, 17, '#6fa85b') + box(58 + index * 160, 338, 24, 16, '#c77b52', 3)),
  )
}

/** The mark of a shop. */
export const shop = (name: string) => {
  const [, glyph, colour] = tradeOf(name)
  return drawing(200, 200, box(0, 0, 200, 200, colour) + sign(glyph, '#fff', 116, 42))
}
