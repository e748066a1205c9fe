/*
 * Draws dried fruit, nuts, seeds and flowers heaped in a bowl, and honey or jam in a jar, as SVG
 * strings chosen by words in a name. A Piece knows how to draw one item at a given place and turn;
 * bowlOf calls it many times with small shifts from the dice and closes the bowl in front. Makers
 * such as grain and strip are called while the table is built, and the heap is made anew when a
 * row's drawer runs. Row order matters: 枣片 and 枣夹 stand before 枣, 核桃仁 before 核桃 and 黑枸杞 before 枸杞,
 * since the shorter word would match them too.
 */
import type { Dice } from '../network/dice'
import { box, type Colours, disc, downwards, line, shaded, shape, sign, times } from './drawing'

/** Draws one of many pieces, such as a nut in a bowl, with its middle at x, y. */
type Piece = (x: number, y: number, turn: number, index: number) => string

/**
 * The body has to be drawn around 0, 0: it is turned there first and then moved, so it spins about
 * its own middle.
 */
const turned = (x: number, y: number, turn: number, body: string) =>
  `<g transform="translate(${x} ${y}) rotate(${turn})">${body}</g>`

/**
 * Without cx and cy the ellipse is centred on the origin, as turned expects.
 */
const oval = (width: number, height: number, fill: string, more = '') =>
  `<ellipse rx="${width}" ry="${height}" fill="${fill}" ${more}/>`

/**
 * Leaving out the height gives a round grain. The highlight scales with the grain and turns with
 * it: 30 by 21 puts it at -9, -7.35 with a radius of 3.78.
 */
const grain =
  (colours: Colours, width: number, height = width): Piece =>
  (x, y, turn) =>
    turned(
      x,
      y,
      turn,
      shaded(colours, fill => oval(width, height, fill)) +
        disc(-width * 0.3, -height * 0.35, height * 0.18, '#fff', 'opacity=".5"'),
    )

/**
 * The choice depends on place, not on a draw of its own. With four pieces, index 2 at y 121.4
 * gives (14 + 121) % 4 = 3, the last one. It needs a y that isn't negative, which bowlOf ensures
 * by starting near 118; with seven pieces the index would no longer matter.
 */
const mixed =
  (...pieces: Piece[]): Piece =>
  (x, y, turn, index) =>
    pieces[(index * 7 + Math.round(y)) % pieces.length]!(x, y, turn, index)

/**
 * Dividing the turn by 4 keeps the tilt within 10 degrees for the range that bowlOf passes, so the
 * seam stays nearly upright.
 */
const walnut: Piece = (x, y, turn) =>
  turned(
    x,
    y,
    turn / 4,
    shaded(['#e2b98a', '#b57f4d'], fill => disc(0, 0, 33, fill)) +
      line(
        'M0-31c-7 12 7 20 0 31s7 20 0 31M-18-18c8 4 2 12 8 16M18-20c-8 6 0 10-8 16M-22 8c8-2 8 8 14 10M20 6c-8 0-6 10-12 12',
        '#8f5f36',
        3,
      ),
  )

/** Half a walnut without its shell. */
const kernel: Piece = (x, y, turn) =>
  turned(
    x,
    y,
    turn,
    shaded(['#f0cd9a', '#c98f56'], fill =>
      shape('M0-20c8-10 26-6 26 8 0 6-4 8-2 14 2 12-16 20-24 10-8 10-26 2-24-10 2-6-2-8-2-14 0-14 18-18 26-8Z', fill),
    ) + line('M0-18v34M-16-8c4 4 2 8 8 10M16-8c-4 4-2 8-8 10', '#a86f3c', 2.6),
  )

const almond =
  (colours: Colours): Piece =>
  (x, y, turn) =>
    turned(
      x,
      y,
      turn,
      shaded(colours, fill => shape('M-26 0c8-18 34-18 52 0-18 18-44 18-52 0Z', fill)) +
        line('M-14-4c10-5 18-4 26 1M-14 4c10 5 18 4 26-1', '#8a552c66', 2),
    )

/**
 * The second colour makes the body and the first the stripe, so black seeds with a pale stripe
 * list the pale shade first.
 */
const seed =
  ([light, dark]: Colours): Piece =>
  (x, y, turn) =>
    turned(x, y, turn, shape('M-18 0c6-12 24-12 36 0-12 12-30 12-36 0Z', dark) + line('M-11 0h20', light, 3.4))

const pistachio: Piece = (x, y, turn) =>
  turned(
    x,
    y,
    turn,
    shaded(['#f6e3bd', '#d7b47c'], fill => oval(23, 16, fill)) +
      shape('M-20-3c12-9 28-9 42 0-12 7-28 7-42 0Z', '#8fae4a') +
      line('M-12-2h20', '#6f8a34', 2),
  )

/**
 * Six petals at steps of 60 degrees close the circle, and the middle covers the point where they
 * meet. The size must be positive: minus signs are written directly before the numbers in the
 * path, and a negative size would double them.
 */
const blossom =
  (petals: string, middle: string, size = 1): Piece =>
  (x, y, turn) =>
    turned(
      x,
      y,
      turn,
      times(
        6,
        index =>
          `<g transform="rotate(${index * 60})">${shape(`M0 0q${9 * size}-${12 * size} 0-${22 * size}q-${9 * size} ${10 * size} 0 ${22 * size}Z`, petals)}</g>`,
      ) + disc(0, 0, 7 * size, middle),
    )

const strip =
  (colours: Colours): Piece =>
  (x, y, turn) =>
    turned(x, y, turn, shaded(colours, fill => box(-32, -9, 64, 18, fill, 8)) + line('M-22-2h40', '#ffffff66', 3))

/** Dried fruit, nuts or leaves, heaped in a wooden bowl. */
const bowlOf = (piece: Piece, size: number) => (draw: Dice) => {
  // Smaller pieces give more rows: size 20 makes 7, size 36 makes 4.
  const rows = Math.floor(150 / size)
  const heap = times(rows, row => {
    // Lower rows hold more: at size 20 the first has 7 pieces and the last 17. At least two are
    // kept because the spacing below divides by count - 1.
    const count = Math.max(2, Math.round((4 + row) * (34 / size)))
    // Half the width of the row, growing from 66 but staying below 132, inside the rim's 152.
    const reach = 66 + (row * 66) / rows
    // Spreads the row evenly from 200 - reach to 200 + reach, then shifts each piece by up to 4.
    // Rows lie 0.82 of the size apart, so they overlap, with the lower ones in front.
    return times(count, index =>
      piece(
        200 - reach + (2 * reach * index) / (count - 1) + draw.between(-4, 4),
        118 + row * size * 0.82 + draw.between(-4, 4),
        draw.between(-40, 40),
        index,
      ),
    )
  })
  // The dark opening comes before the heap and the bowl's front after it, which hides the lowest
  // pieces and makes the rest seem to lie inside.
  return (
    '<ellipse cx="204" cy="338" rx="130" ry="15.6" fill="#00000022"/>' +
    '<ellipse cx="200" cy="204" rx="152" ry="34" fill="#8c5a33"/>' +
    heap +
    shaded(
      ['#c98a55', '#96602f'],
      fill => shape('M48 206c30 34 274 34 304 0 2 66-38 112-84 130H132C86 318 46 272 48 206Z', fill),
      downwards,
    ) +
    line('M70 252c50 24 210 24 260 0', '#b9784433', 6)
  )
}

/**
 * The label is as wide as the glass, from x 96 to 304, and its sign takes the deeper colour of the
 * contents. The inner function ignores the dice, so a jar looks the same for any name in its row.
 */
const jar =
  ([light, deep]: Colours, lid: string) =>
  () =>
    '<ellipse cx="204" cy="344" rx="110" ry="13" fill="#00000022"/>' +
    box(120, 62, 160, 44, lid, 10) +
    line('M132 84h136', '#ffffff55', 4) +
    shaded(
      [light, deep],
      fill =>
        shape('M126 110h148c22 14 30 32 30 56v146a30 30 0 0 1-30 30H126a30 30 0 0 1-30-30V166c0-24 8-42 30-56Z', fill),
      downwards,
    ) +
    box(96, 190, 208, 96, '#fffaf0') +
    sign('sparkle', deep, 60, 170, 208) +
    line('M116 150v24', '#ffffff99', 9)

/**
 * Takes the colours alone, which lets it be passed straight to map. Given grain itself, map would
 * hand over the index as the width.
 */
const raisin = (colours: Colours) => grain(colours, 17, 10)
/**
 * The four shades serve the rows for a single kind and the mixture 四色, so the mixture shows the
 * same raisins. The red one also goes into the grain mix in the last row.
 */
const green: Colours = ['#c9cf6a', '#8a963a']
const black: Colours = ['#6a4a86', '#33204a']
const rose: Colours = ['#a8566a', '#5f2436']
const red: Colours = ['#c47a4a', '#7d3f24']

/** What grows along the road, dried or preserved, by words in the names; what stands first wins. */
export const harvest: [RegExp, (draw: Dice) => string][] = [
  [/蜂蜜|蜜$/, jar(['#ffd56b', '#e08f1c'], '#7a4b2b')],
  [/花酱/, jar(['#f58fa8', '#c23a62'], '#f3d9a4')],
  [/沙棘果酱/, jar(['#ffb84a', '#e8761c'], '#4f7a3c')],
  [/原浆/, jar(['#f0694a', '#b52a1c'], '#3c3f48')],
  [/果酱/, jar(['#e9a25c', '#a85a2c'], '#d9b27a')],
  [/枣片/, bowlOf(strip(['#c25f45', '#8a3422']), 24)],
  [/枣夹/, bowlOf(mixed(grain(['#c2503a', '#7d2419'], 30, 21), kernel), 36)],
  [/枣/, bowlOf(grain(['#c2503a', '#7d2419'], 30, 21), 36)],
  [/核桃仁/, bowlOf(kernel, 32)],
  [/核桃/, bowlOf(walnut, 38)],
  [/巴旦木仁/, bowlOf(almond(['#c98a5a', '#9a5f35']), 24)],
  [/巴旦木/, bowlOf(almond(['#eccb98', '#c4945c']), 26)],
  [/四色/, bowlOf(mixed(...[green, black, rose, red].map(raisin)), 20)],
  [/黑加仑/, bowlOf(raisin(black), 20)],
  [/玫瑰香/, bowlOf(raisin(rose), 20)],
  [/红香妃/, bowlOf(raisin(red), 20)],
  [/葡萄干/, bowlOf(raisin(green), 20)],
  [/杏干|干杏/, bowlOf(grain(['#ffc27a', '#e08a34'], 25, 18), 30)],
  [/无花果干/, bowlOf(grain(['#e6cfa0', '#b8925a'], 25, 22), 32)],
  [/桑葚/, bowlOf(grain(['#5a3f6a', '#2b1a38'], 18, 10), 20)],
  [/瓜干/, bowlOf(strip(['#ffb85a', '#e8862c']), 24)],
  [/西梅干/, bowlOf(grain(['#5f4a78', '#2c2040'], 28, 21), 34)],
  [/奶酪条/, bowlOf(strip(['#fff3cf', '#ecd08c']), 24)],
  [/奶疙瘩|奶酪/, bowlOf(grain(['#fffdf4', '#e9dcc0'], 26, 22), 32)],
  [/鹰嘴豆/, bowlOf(grain(['#f0cf95', '#cf9d57'], 17, 15), 24)],
  [/葵花籽/, bowlOf(seed(['#f4f1ea', '#3c3a40']), 20)],
  [/南瓜子/, bowlOf(seed(['#fffdf2', '#d9d3a8']), 20)],
  [/黑瓜子/, bowlOf(seed(['#5f5a58', '#1f1c1e']), 20)],
  [/开心果/, bowlOf(pistachio, 28)],
  [/黑枸杞/, bowlOf(grain(['#4a3f6a', '#1d1730'], 12, 10), 18)],
  [/枸杞/, bowlOf(grain(['#ff7a5c', '#c9301f'], 15, 9), 18)],
  [/雪菊/, bowlOf(blossom('#f0a52c', '#7a3a1c'), 28)],
  [/玫瑰花茶/, bowlOf(blossom('#d9486f', '#8f2444', 1.1), 30)],
  [/薰衣草/, bowlOf(blossom('#9a86dc', '#6a54b4', 0.8), 22)],
  [/罗布麻/, bowlOf(strip(['#8fa868', '#5c7440']), 20)],
  [
    /杂粮|粥米/,
    bowlOf(mixed(raisin(red), grain(['#fffdf0', '#e2d6b4'], 12, 8), grain(['#8a3f3a', '#5a2420'], 13, 10)), 18),
  ],
]
