/*
 * Turns a product name into a picture of 400 by 400. The name makes the dice, and the table, the
 * thing and its pack take from that one dice in this order, so an extra draw in an early step can
 * change the later ones. The thing is found by testing the name against one joined list of
 * patterns, and a pack named at the end is looked up apart from it.
 */
import { type Dice, dice } from '../network/dice'
import { dishes, naan } from './dishes'
import { at, box, downwards, drawing, label, line, shaded, shape, sign } from './drawing'
import { drinks } from './drinks'
import { fruits } from './fruits'
import { gear } from './gear'
import { harvest } from './harvest'
import { wares } from './wares'

const table = (draw: Dice) =>
  shaded(
    draw.pick([
      ['#f8e4c8', '#e9c9a0'],
      ['#eef1f5', '#d5dce5'],
      ['#fbe5da', '#f0c8b6'],
      ['#e4f0e2', '#c4dac3'],
      ['#fdf1c9', '#f3d98f'],
      ['#dfeef4', '#bcd8e3'],
    ]),
    fill => box(0, 0, 400, 400, fill),
  )

function bedroom(draw: Dice) {
  // Wall and cover are picked as a pair; the single draw for the beds comes later, in the sum
  // below.
  const [wall, cover] = draw.pick([
    ['#efe3d2', '#7e9bd1'],
    ['#dbe6ea', '#e29a78'],
    ['#e9e2ef', '#8dbb9b'],
  ])
  // Frame, mattress, cover and pillow are stacked from back to front, and all follow x and width.
  // Mattress and cover stick out by 6, so bed(40, 140) spans 34 to 186.
  const bed = (x: number, width: number) =>
    box(x, 132, width, 140, '#9a6d4b', 12) +
    box(x - 6, 216, width + 12, 100, '#fff', 12) +
    box(x - 6, 248, width + 12, 70, cover, 12) +
    box(x + 12, 194, width - 24, 42, '#fff', 14)
  return (
    box(0, 0, 400, 400, wall) +
    box(0, 316, 400, 84, '#b98f68') +
    shaded(['#8fc9ff', '#e6f5ff'], fill => box(40, 46, 104, 104, fill, 6), downwards) +
    line('M92 46v104M40 98h104', '#fff', 6) +
    (draw.chance(0.5) ? bed(40, 140) + bed(226, 140) : bed(180, 188)) +
    shape('M308 52h44l12 40h-68Z', '#ffd98a') +
    line('M330 30v22', '#8a6040', 5)
  )
}

/** For goods without a picture of their own: a bag, a box or a tin. */
function packet(draw: Dice) {
  const glyph = draw.pick(['gift', 'star', 'heart', 'sparkle', 'flag'] as const)
  const colour = draw.pick(['#ff6b45', '#c48a3a', '#58a74d', '#7a66f2', '#2f8fae', '#d9607a'])
  // All three bodies are built before one is picked. None of them draws from the dice, so the
  // unused ones have no effect.
  const bodies = [
    shape('M112 74h176l14 256a14 14 0 0 1-14 14H112a14 14 0 0 1-14-14Z', colour) + line('M112 92h176', '#ffffff88', 6),
    shape('M74 140 200 92l126 48v172l-126 34-126-34Z', colour) + shape('M74 140l126 40 126-40-126-48Z', '#ffffff55'),
    box(104, 96, 192, 246, colour, 22) + box(96, 80, 208, 44, '#ffffffcc', 14),
  ]
  return (
    '<ellipse cx="206" cy="346" rx="112" ry="14" fill="#00000020"/>' +
    draw.pick(bodies) +
    box(146, 196, 108, 96, '#fffaf2', 14) +
    sign(glyph, colour, 68, 166, 210)
  )
}

/** The packs that goods are sold in. A pack stands behind the thing itself and has the name on it. */
const packs: [RegExp, (draw: Dice, name: string) => string][] = [
  [
    /礼盒/,
    (draw, name) => {
      const [light, deep, gold] = draw.pick([
        ['#d8483a', '#9c1f1c', '#ffe2a0'],
        ['#2f8a6a', '#155240', '#ffe2a0'],
        ['#4a5a9c', '#262f66', '#ffd9a8'],
      ])
      // Long names shrink to fit: four characters give 52, five give 210 / 5 = 42. The replace
      // relies on box returning a tag that ends in />, where it adds the gold outline.
      return (
        shaded([light, deep], fill => box(66, 34, 268, 250, fill, 12), downwards) +
        box(80, 48, 240, 222, 'none', 6).replace('/>', ` stroke="${gold}" stroke-width="3"/>`) +
        label(name, 200, 112, Math.min(52, 210 / name.length), gold) +
        line('M150 134h100', gold, 3)
      )
    },
  ],
  [
    /家庭装|罐装/,
    (draw, name) =>
      shaded(
        draw.pick([
          ['#e3c08c', '#c0935a'],
          ['#f6efe2', '#dccdb2'],
        ]),
        fill => shape('M92 30h216l-8 20 12 236H88l12-236Z', fill),
        downwards,
      ) +
      line('M102 50h196', '#ffffff88', 5) +
      box(118, 76, 164, 62, '#fffdf8', 8) +
      label(name, 200, 118, Math.min(38, 148 / name.length), '#7d3f24'),
  ],
]

/**
 * The last row matches any character, so it must stay last, and the lookup in thing counts on it
 * to find something for a name that isn't empty.
 */
const kinds: [RegExp, (draw: Dice, name: string) => string][] = [
  [/馕$/, naan],
  ...gear,
  ...harvest,
  ...wares,
  ...drinks,
  ...fruits,
  [/钟点房|标准间|大床|客房/, bedroom],
  ...dishes,
  [/./, packet],
]

/** Draws a thing on a field of 400 × 400. Its name may end in a blank and the pack. */
export function thing(name: string, draw: Dice): string {
  // Splits at the last blank only if the rest ends in 装 or 盒: '苹果 礼盒' gives '苹果' and '礼盒', but '苹果
  // 500克' stays whole.
  const [bare = '', pack = ''] = name.split(/ (?=\S*[装盒]$)/)
  const drawn = kinds.find(([words]) => words.test(bare))![1](draw, bare)
  const behind = packs.find(([words]) => words.test(pack))?.[1]
  // An ending without a row in packs, such as 散装, is dropped and the thing stands alone.
  return behind ? behind(draw, bare) + at(78, 146, 0.62, drawn) : drawn
}

/** A product on a table. */
export function goods(name: string) {
  const draw = dice(name)
  return drawing(400, 400, table(draw) + at(-24, -24, 1.12, thing(name, draw)))
}
