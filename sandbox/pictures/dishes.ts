/*
 * Draws dishes as strings of SVG around the point 200, 200, chosen by words in a name. `dishes`
 * pairs patterns with functions that take dice. A typical function makes pieces with `chunk` or
 * `strip`, has `strewn` spread them, and hands the layers to `plate`, `bowl` or `board`; what
 * comes later in the string covers what comes earlier. The dice are thrown in the order in which
 * the code is evaluated, so with dice that repeat their throws, a layer that is added or moved
 * also changes the layers after it.
 */
import type { Dice } from '../network/dice'
import { box, type Colours, disc, downwards, line, shaded, shape, times } from './drawing'

/**
 * Draws one bit of food with its middle at `x`, `y`; `turn` is in degrees, and round pieces ignore
 * it.
 */
type Piece = (x: number, y: number, turn: number) => string

/** Pieces strewn over a plate around its middle. */
const strewn = (draw: Dice, count: number, reach: number, piece: Piece, from = 0) =>
  times(count, index => {
    // The angle grows by 2.4 radians, about 137.5°, so that the pieces form a spiral without
    // visible arms, and the root spreads them evenly over the area. With 9 pieces and a reach of
    // 84, the first lies 19.8 from the middle and the last 81.6. `from` turns the whole pattern,
    // which keeps layers from lying exactly on one another.
    const [turn, way] = [index * 2.4 + from, reach * Math.sqrt((index + 0.5) / count)]
    // Chance decides only the turn, not the place. Each piece takes one throw, even if it ignores
    // the turn.
    return piece(Math.round(200 + Math.cos(turn) * way), Math.round(200 + Math.sin(turn) * way), draw.between(0, 180))
  })

/**
 * The body must be drawn around 0, 0: it is turned there and then moved, so it spins around its
 * own middle.
 */
const turned = (x: number, y: number, turn: number, body: string) =>
  `<g transform="translate(${x} ${y}) rotate(${turn})">${body}</g>`

/**
 * Makes a lump about twice `size` wide, with a streak of light. The steps of the outline add up to
 * zero, so it closes without a seam. `size` must be positive, because the path puts minus signs
 * directly before some of the numbers.
 */
const chunk =
  (colour: string, size: number, light = '#ffffff40'): Piece =>
  (x, y, turn) =>
    turned(
      x,
      y,
      turn,
      shape(
        `M${-size} ${-size * 0.3}q${size * 0.2}-${size * 0.6} ${size}-${size * 0.5}t${size} ${size * 0.6}q-${size * 0.2} ${size * 0.7}-${size} ${size * 0.8}t-${size}-${size * 0.9}Z`,
        colour,
      ) + line(`M${-size * 0.5} ${-size * 0.3}h${size * 0.7}`, light, size * 0.2),
    )
const leaf: Piece = (x, y, turn) =>
  turned(x, y, turn, shape('M-13 0C-6-9 6-9 13 0 6 8-6 8-13 0Z', '#5fa84e') + line('M-9 0H9', '#3f7f36', 1.6))
/**
 * The stroke is half as wide as `size` and centred on the radius: a ring of 15 covers 11.25 to
 * 18.75 from its middle.
 */
const ring =
  (colour: string, size: number): Piece =>
  (x, y) =>
    disc(x, y, size, 'none', `stroke="${colour}" stroke-width="${size * 0.5}"`)
/**
 * The `t` in the path mirrors the first bend, so the second half curves the other way and the
 * strip forms a flat S.
 */
const strip =
  (colour: string, length: number, width = 7): Piece =>
  (x, y, turn) =>
    turned(
      x,
      y,
      turn,
      line(`M${-length / 2} 0q${length / 4}-${length / 5} ${length / 2} 0t${length / 2} 0`, colour, width),
    )
const grain =
  (colour: string, size = 7): Piece =>
  (x, y, turn) =>
    turned(x, y, turn, `<ellipse rx="${size}" ry="${size * 0.42}" fill="${colour}"/>`)
/**
 * Called as the last layer of a dish, since the seeds have to lie on top.
 */
const seeds = (draw: Dice, reach = 96) => strewn(draw, 26, reach, (x, y) => disc(x, y, 2.6, '#fff1cf'))

/**
 * Shifted to the right and downwards from the middle, and put first in the string so that the
 * crockery covers all but its edge.
 */
const shadow = '<ellipse cx="208" cy="216" rx="160" ry="156" fill="#00000018"/>'
/**
 * They lie to the right of the rim of a plate, which ends at x 358. `bowl` adds them itself; a
 * dish on a plate appends them after `plate`.
 */
const chopsticks = line('M362 48 386 330M376 46 398 326', '#a9784f', 7)

/**
 * Nothing clips the food: what reaches further than 124 from the middle lies on the rim, as the
 * corners of the bread in `naanStew` do.
 */
const plate = (food: string, inside = '#fff', rim = '#fff', edge = '#e9ebef') =>
  shadow +
  disc(200, 200, 158, rim) +
  disc(200, 200, 150, 'none', `stroke="${edge}" stroke-width="5"`) +
  disc(200, 200, 124, inside) +
  food

/** A deep bowl with soup. */
const bowl = (soup: Colours, food: string, rim = '#fff', inner = '#eef1f5') =>
  shadow +
  disc(200, 200, 156, rim) +
  disc(200, 200, 140, inner) +
  shaded(soup, fill => disc(200, 204, 124, fill)) +
  food +
  chopsticks

const board = (food: string) =>
  box(30, 74, 348, 268, '#00000016', 26) +
  shaded(['#d9a66f', '#b97f49'], fill => box(24, 64, 352, 268, fill, 26)) +
  times(5, index => line(`M44 ${104 + index * 46}q150-14 312 0`, '#a36c3a', 2.5)) +
  food

/**
 * The strands become shorter away from the middle one, to suit a round dish: the sixth runs from x
 * 98 to 300, the first only from 143 to 265.
 */
const noodles = (colour: string, light: string, width = 10) =>
  times(11, index =>
    line(
      `M${98 + Math.abs(5 - index) * 9} ${112 + index * 17}c34-30 62 26 100 0s66 22 ${102 - Math.abs(5 - index) * 16}-2`,
      index % 2 ? colour : light,
      width,
    ),
  )

/**
 * The colour of the strips is picked once, before they are strewn, so all eight have the same one.
 */
const mixedNoodles = (draw: Dice) =>
  plate(
    noodles('#f2cf85', '#ffe9b8', 11) +
      disc(200, 198, 62, '#b5502c') +
      strewn(draw, 12, 62, chunk('#8a3f24', 17)) +
      strewn(draw, 8, 66, strip(draw.pick(['#4f9a4a', '#f0b93c']), 34, 9), 1) +
      strewn(draw, 6, 60, chunk('#e2503a', 12), 2),
  ) + chopsticks

/**
 * The slices are 30 wide but only 22 apart, so each covers an edge of the one before. In `dishes`,
 * the pattern for this bowl takes any name that ends in 面, so the other noodles have to stand
 * before it.
 */
const beefNoodles = (draw: Dice) =>
  bowl(
    ['#d98a45', '#b5622c'],
    noodles('#ffe3a8', '#f4cd84', 8) +
      times(5, index =>
        turned(
          146 + index * 22,
          150 + index * 6,
          18,
          box(-15, -40, 30, 80, '#8a4a35', 12) + line('M-6-28V28', '#b97862', 4),
        ),
      ) +
      strewn(draw, 9, 70, leaf, 1) +
      strewn(draw, 12, 112, (x, y) => disc(x, y, 7, '#e8432f', 'opacity=".75"')),
    '#2f5f9a',
    '#f4f7fb',
  )

const tomatoNoodles = (draw: Dice) =>
  bowl(
    ['#f2683f', '#d9432c'],
    noodles('#ffe9b8', '#f7d592', 9) +
      strewn(draw, 9, 88, chunk('#ffd34f', 25, '#fff3b8')) +
      strewn(draw, 6, 80, chunk('#e8331f', 19), 1) +
      strewn(draw, 12, 92, ring('#6fb04f', 5), 2),
  )

/**
 * The bands are 17 wide and 20 apart, which leaves narrow gaps where the plate shows through.
 */
const coldNoodles = (draw: Dice) =>
  plate(
    times(9, index =>
      line(
        `M${104 + Math.abs(4 - index) * 10} ${118 + index * 20}q50-22 98 0t${96 - Math.abs(4 - index) * 16} 0`,
        index % 2 ? '#ffdc6b' : '#f7c53c',
        17,
      ),
    ) +
      strewn(draw, 13, 70, strip('#8fcf5f', 46, 6)) +
      strewn(draw, 9, 84, chunk('#d9321f', 10), 1) +
      seeds(draw),
    '#f0faf8',
    '#4fb0a8',
    '#ffffff88',
  )

/**
 * Seven pieces of bread, 51° apart, nearly close the circle (357°). They reach from 58 to 124 from
 * the middle, and the sauce with its radius of 96 hides their inner ends.
 */
const bigPlateChicken = (draw: Dice) =>
  plate(
    times(7, index => turned(200, 200, index * 51, box(58, -16, 66, 32, '#ffe7b5', 12))) +
      disc(200, 200, 96, '#a8341f') +
      strewn(draw, 9, 84, chunk('#f4bd5a', 27, '#ffe3a0')) +
      strewn(draw, 10, 88, chunk('#b5622c', 25), 1) +
      strewn(draw, 8, 90, chunk('#3f9a4a', 17), 2) +
      strewn(draw, 7, 80, chunk('#e8331f', 16), 3.3),
    '#c9452a',
    '#ffffff',
    '#4f86c9',
  )

const pepperChicken = (draw: Dice) =>
  plate(
    disc(200, 206, 104, '#f0d9a4') +
      strewn(draw, 30, 84, strip('#fff1d4', 58, 15)) +
      strewn(draw, 18, 84, strip('#e9c99a', 44, 8), 1) +
      strewn(draw, 12, 96, ring('#4f9a3f', 8), 2) +
      strewn(draw, 12, 92, chunk('#d9321f', 10), 3) +
      seeds(draw),
    '#4a5362',
    '#39414e',
    '#5d6878',
  )

/**
 * The meat is on the left and the bone on the right. The bone repeats the right end of the first
 * outline to cover its brown there, so the two shapes have to change together. A turn near 180
 * points the bone to the left.
 */
const shank: Piece = (x, y, turn) =>
  turned(
    x,
    y,
    turn,
    shape('M-74-8C-58-40 10-44 44-24l44-8c12-4 18 10 8 16 12 4 8 20-4 18L48 8C20 34-70 34-74-8Z', '#9a4f30') +
      line('M-50-12C-30-26 0-28 26-18', '#c98058', 7) +
      shape('M48-22l40-10c12-4 18 10 8 16 12 4 8 20-4 18L52 6Z', '#fff3df'),
  )

/**
 * The shanks have fixed places and turns, with the bone of the middle one pointing the other way;
 * only the onions and leaves use the dice.
 */
const boiledLamb = (draw: Dice) =>
  plate(
    strewn(draw, 12, 104, ring('#c99ad6', 15)) +
      shank(196, 128, 186) +
      shank(188, 202, -8) +
      shank(206, 270, 172) +
      strewn(draw, 9, 96, leaf, 2),
    '#fff6e2',
    '#3f7fc0',
    '#ffffff99',
  )

/**
 * The grains cover at most about a third of the disc (150 × 84 of some 39,400 square units), so
 * its darker yellow shows between them.
 */
const pilaf = (draw: Dice) =>
  plate(
    disc(200, 204, 112, '#f2b548') +
      strewn(draw, 150, 110, grain('#ffdc88', 8)) +
      strewn(draw, 34, 100, strip('#ee7a26', 30, 6), 1) +
      strewn(draw, 10, 96, (x, y) => disc(x, y, 6, '#6b3a2a')) +
      shank(196, 196, -24),
    '#fff6e2',
    '#3f7fc0',
    '#ffffff99',
  )

/**
 * Each wedge is about 38° wide and 45° from the next, which leaves a gap of some 7°. The stew is
 * drawn over their tips.
 */
const naanStew = (draw: Dice) =>
  plate(
    times(8, index =>
      turned(
        200,
        200,
        index * 45,
        shape('M14 0 128-44q16 44 0 88Z', index % 2 ? '#eebc72' : '#e0a658') +
          disc(96, 0, 6, '#c98a45') +
          disc(78, 14, 5, '#c98a45'),
      ),
    ) +
      disc(200, 200, 78, '#a8452a') +
      strewn(draw, 9, 66, chunk('#7a3822', 22)) +
      strewn(draw, 7, 64, chunk('#e2503a', 14), 1) +
      strewn(draw, 8, 70, strip('#f6f0e0', 28, 8), 2) +
      strewn(draw, 6, 66, leaf, 3),
  )

/**
 * Each bread has three rings of dots, with 8, 13 and 18 dots at 18, 38 and 58 from its middle;
 * more dots on the outer rings keep the spacing similar. In `dishes`, names with 馕包 or 馕坑 are
 * taken by earlier entries.
 */
export const naan = (draw: Dice) =>
  board(
    [
      [150, 170],
      [262, 236],
    ]
      .map(
        ([x, y]) =>
          shaded(['#f7d08c', '#d9964a'], fill => disc(x!, y!, 96, fill)) +
          disc(x!, y!, 68, '#e9b266') +
          times(3, row =>
            times(8 + row * 5, index =>
              disc(
                x! + Math.cos((index / (8 + row * 5)) * 6.283) * (18 + row * 20),
                y! + Math.sin((index / (8 + row * 5)) * 6.283) * (18 + row * 20),
                3.4,
                '#b97a38',
              ),
            ),
          ),
      )
      .join('') + strewn(draw, 30, 130, (x, y) => disc(x, y, 2.4, '#fff3d6')),
  )

const meatballSoup = (draw: Dice) =>
  bowl(
    ['#fbeecb', '#f0d9a0'],
    strewn(draw, 9, 88, (x, y) => shaded(['#b5744c', '#7f452c'], fill => disc(x, y, 25, fill))) +
      strewn(draw, 6, 84, (x, y, turn) => turned(x, y, turn, box(-17, -17, 34, 34, '#fffdf4', 5)), 1) +
      strewn(draw, 8, 94, strip('#4f9a4a', 42, 12), 2) +
      strewn(draw, 5, 82, chunk('#e8432f', 15), 3),
  )

/** Meat in an enamel mug. */
const mug = () =>
  '<ellipse cx="208" cy="340" rx="118" ry="16" fill="#00000020"/>' +
  line('M292 170c70-14 70 104 2 96', '#fff', 22) +
  line('M292 170c70-14 70 104 2 96', '#2f5fae', 5) +
  shaded(
    ['#ffffff', '#e4e9f0'],
    fill => shape('M96 118h208l-10 204a18 18 0 0 1-18 16H124a18 18 0 0 1-18-16Z', fill),
    'x2="1"',
  ) +
  '<ellipse cx="200" cy="118" rx="106" ry="30" fill="#2f5fae"/><ellipse cx="200" cy="118" rx="97" ry="24" fill="#d9a052"/>' +
  [140, 186, 236]
    .map((x, index) => disc(x, 108 + (index % 2) * 12, 22, ['#8a4a30', '#f2862c', '#a05a3a'][index]!))
    .join('') +
  line('M252 106l26-40', '#fff3df', 13) +
  times(5, petal => disc(200 + Math.cos(petal * 1.257) * 22, 232 + Math.sin(petal * 1.257) * 22, 15, '#f2637a')) +
  disc(200, 232, 12, '#ffd35c') +
  line('M168 62c-9-14 9-20 0-36M206 58c-9-14 9-20 0-36', '#ffffff', 6, 'opacity=".8"')

/**
 * The slats are chords of a circle with radius 140, found with Pythagoras: the middle one runs
 * from y 60 to 340, the first, 116 to the left, from about 122 to 278. Without dice, this picture
 * is the same each time.
 */
const steamer = () =>
  shadow +
  disc(200, 200, 160, '#b9834a') +
  disc(200, 200, 146, '#e6c08a') +
  times(9, index =>
    line(
      `M${84 + index * 29} ${200 - Math.sqrt(140 ** 2 - (116 - index * 29) ** 2)}V${200 + Math.sqrt(140 ** 2 - (116 - index * 29) ** 2)}`,
      '#d1a468',
      4,
    ),
  ) +
  [
    [200, 130],
    [134, 240],
    [266, 240],
  ]
    .map(
      ([x, y]) =>
        disc(x! + 3, y! + 6, 54, '#00000018') +
        disc(x!, y!, 53, '#fffaf0') +
        times(4, turn => disc(x!, y!, 44 - turn * 12, 'none', 'stroke="#ecd9b4" stroke-width="5"')) +
        disc(x!, y!, 5, '#e9c98f'),
    )
    .join('')

/**
 * The turns go from -12° to 15° in steps of 9°, so no two pockets lie alike.
 */
const pockets = (draw: Dice) =>
  board(
    [
      [124, 146],
      [258, 134],
      [146, 258],
      [282, 250],
    ]
      .map(([x, y], index) =>
        turned(
          x!,
          y!,
          index * 9 - 12,
          box(-52, -44, 108, 96, '#00000020', 22) +
            shaded(['#ffd796', '#cd8336'], fill => box(-54, -50, 108, 96, fill, 22)) +
            line('M-40-36 40 32M40-36-40 32', '#b9752f', 4) +
            disc(0, -2, 13, '#8a4a22'),
        ),
      )
      .join('') + seeds(draw, 130),
  )

const skewers = (draw: Dice) =>
  box(26, 70, 352, 270, '#00000018', 20) +
  box(20, 62, 352, 270, '#3d434e', 20) +
  box(32, 74, 328, 246, '#4d5563', 12) +
  times(5, index => {
    const y = 104 + index * 46
    // The stick comes first and the pieces cover it. They stand 46 apart and are about 46 and 34
    // wide in turn, which leaves small gaps. The pieces are called directly instead of through
    // `strewn`, so they take no throws.
    return (
      line(`M30 ${y + 4}q170-12 350 0`, '#a8552f', 7) +
      times(5, piece => chunk(piece % 2 ? '#e9b27a' : '#9a4526', piece % 2 ? 17 : 23)(108 + piece * 46, y, 6 + index))
    )
  }) +
  seeds(draw, 130)

/**
 * The bone is drawn before the meat and is longer, so it shows at both ends: it spans -104 to 104,
 * the meat -76 to 74.
 */
const ribs = (draw: Dice) =>
  board(
    times(4, index =>
      turned(
        92 + index * 70,
        200,
        -8,
        line('M0-104V104', '#fff3df', 15) +
          shaded(['#c4683a', '#7f3620'], fill => box(-28, -76, 56, 150, fill, 24)) +
          line('M-10-52V40', '#e39a68', 6),
      ),
    ) +
      strewn(draw, 7, 120, ring('#b07ac9', 15)) +
      seeds(draw, 120),
  )

/** A tray with a part for each dish. */
const setMeal = (draw: Dice) => {
  // `strewn` spreads pieces around 200, 200 only, so the group moves that point to `x`, `y`: for
  // 288, 118 it shifts by 88, -82.
  const food = (x: number, y: number, colour: string, piece: Piece) =>
    `<g transform="translate(${x - 200} ${y - 200})">${disc(200, 200, 44, colour)}${strewn(draw, 11, 40, piece)}</g>`
  // Both pairs are drawn in full before one is picked, so the pair that is dropped has used its
  // throws, too: 44 for the four portions. Drawing only the chosen pair would change every later
  // throw.
  const [first, second] = draw.pick([
    [food(288, 118, '#b5452a', chunk('#7a3822', 15)), food(288, 212, '#8fcf6a', strip('#4f9a4a', 30, 9))],
    [food(288, 118, '#f7c53c', chunk('#e8432f', 14)), food(288, 212, '#d9a05a', chunk('#8a4a30', 15))],
  ])
  // The shift by -71, -42 brings the rice to 129, 158, the middle of the disc below it.
  return (
    box(30, 58, 348, 296, '#00000018', 28) +
    box(24, 50, 348, 296, draw.pick(['#f4f6f8', '#ffe3d4', '#dcefe4']), 28) +
    box(40, 66, 178, 182, '#ffffff', 18) +
    box(232, 66, 124, 96, '#ffffff', 18) +
    box(232, 172, 124, 78, '#ffffff', 18) +
    box(40, 260, 316, 70, '#ffffff', 18) +
    disc(129, 158, 70, '#fffdf6') +
    `<g transform="translate(-71 -42)">${strewn(draw, 90, 66, grain('#f3ead2', 7))}${strewn(draw, 5, 20, grain('#3a2a2a', 4))}</g>` +
    first +
    second +
    times(3, index => disc(86 + index * 54, 295, 22, '#ffb84a') + disc(86 + index * 54, 295, 13, '#ffe08a')) +
    line('M236 288h104M236 304h104', '#a9784f', 6)
  )
}

const fungus = (draw: Dice) =>
  plate(
    strewn(draw, 17, 96, chunk('#3a2f33', 29, '#6d5a60')) +
      strewn(draw, 12, 92, ring('#b06ac4', 14), 1) +
      strewn(draw, 6, 88, chunk('#e8432f', 10), 2) +
      strewn(draw, 8, 90, leaf, 3),
    '#f4f8f2',
    '#fff',
    '#8fc08a',
  )

/**
 * Stands before `pepperChicken` in `dishes`, so 凉拌黄瓜 shows cucumber although 凉拌 fits there as
 * well.
 */
const cucumber = (draw: Dice) =>
  plate(
    strewn(draw, 17, 96, (x, y, turn) =>
      turned(x, y, turn, box(-26, -14, 52, 28, '#3f9a44', 9) + box(-22, -9, 44, 16, '#bfe89a', 7)),
    ) +
      strewn(draw, 12, 92, (x, y) => disc(x, y, 6, '#fffbe8'), 1) +
      strewn(draw, 9, 94, chunk('#e2321f', 9), 2),
    '#f3f9ee',
    '#f7ead6',
    '#d9c2a0',
  )

/**
 * The bone begins under the meat and shows from x 64 on, where the meat ends. The turns of 24 and
 * 200 point the two bones in nearly opposite directions.
 */
const drumsticks = (draw: Dice) =>
  plate(
    [
      [172, 156, 24],
      [218, 246, 200],
    ]
      .map(([x, y, turn]) =>
        turned(
          x!,
          y!,
          turn!,
          line('M40 0h62', '#fff3df', 16) +
            disc(104, -8, 12, '#fff3df') +
            disc(104, 8, 12, '#fff3df') +
            shaded(['#e08a3f', '#9a4620'], fill =>
              shape('M-84 0c0-50 50-58 84-42L64-9V9L0 42C-34 58-84 50-84 0Z', fill),
            ) +
            line('M-60-10c6-18 30-24 48-18', '#f7bd80', 9),
        ),
      )
      .join('') +
      strewn(draw, 7, 112, leaf) +
      seeds(draw, 80),
    '#fbe9d2',
    '#8a4f3a',
    '#c98a6a',
  )

const dumplings = (draw: Dice) =>
  plate(
    [
      [140, 156],
      [262, 160],
      [200, 262],
    ]
      .map(([x, y], index) =>
        turned(
          x!,
          y!,
          index * 34 - 20,
          shape('M0-62C14-42 60 22 62 40c0 16-124 16-124 0C-60 22-14-42 0-62Z', '#fffdf4') +
            shape('M-62 40C-60 24-40-6-26-26L26 50C-10 54-62 52-62 40Z', '#7fae5a'),
        ),
      )
      .join('') +
      strewn(draw, 7, 84, strip('#e59a2c', 46, 9)) +
      strewn(draw, 5, 90, (x, y) => disc(x, y, 9, '#b5382a'), 1),
    '#a9d3e6',
    '#fff',
    '#7fb8d6',
  )

/**
 * Its pattern takes names that end in 蛋; with the 蛋 elsewhere, a name can go on to `stew`.
 */
const eggs = (draw: Dice) =>
  plate(
    strewn(draw, 14, 88, chunk('#ffd13f', 34, '#fff0a8')) +
      strewn(draw, 9, 84, chunk('#e8412c', 23), 1) +
      strewn(draw, 10, 88, ring('#5fa84e', 5), 2),
    '#fff1d6',
    '#fff',
    '#f0a48a',
  ) + chopsticks

/**
 * Seen from the side and built from the bottom upwards. The sesame seeds follow the curve of the
 * bun: the sine lifts the middle one to y 102, while the outer ones stay near 130, and every
 * second seed sits 18 lower.
 */
const burger = () =>
  '<ellipse cx="206" cy="330" rx="150" ry="18" fill="#00000020"/>' +
  shaded(
    ['#f0b35c', '#cf8434'],
    fill => shape('M72 276h256c0 34-20 50-46 50H118c-26 0-46-16-46-50Z', fill),
    downwards,
  ) +
  shape('M60 262c30-18 50 14 78-2s46 16 72 0 46 16 74 0 40 10 56 2v22H60Z', '#6fb84a') +
  box(66, 216, 268, 40, '#7a3f26', 20) +
  shape('M70 206h260l-40 16-24 26-34-26-120 2Z', '#ffc63c') +
  box(76, 188, 248, 20, '#e8432f', 10) +
  shaded(['#f7c777', '#d48a38'], fill => shape('M70 186C70 108 130 78 200 78s130 30 130 108Z', fill), downwards) +
  times(9, index =>
    turned(
      112 + index * 22,
      130 - Math.sin(index * 0.39) * 28 + (index % 2) * 18,
      index * 30,
      '<ellipse rx="8" ry="4.5" fill="#fff3d6"/>',
    ),
  )

/**
 * The fries fan out from -14.4° to 14.4°. Each is 170 long and begins 96 to 140 above its pivot at
 * y 210, so its lower end is 30 to 74 below it, where the carton, drawn last, hides it.
 */
const fries = (draw: Dice) =>
  '<ellipse cx="206" cy="348" rx="108" ry="14" fill="#00000020"/>' +
  times(13, index =>
    turned(
      112 + index * 15,
      210,
      (index - 6) * 2.4,
      box(-9, -draw.between(96, 140), 18, 170, index % 2 ? '#ffd35c' : '#f7bb34', 3),
    ),
  ) +
  shape('M96 176q104 50 208 0l-22 160a12 12 0 0 1-12 10H130a12 12 0 0 1-12-10Z', '#e8432f') +
  shape('M150 202q50 12 100 0l-10 142h-80Z', '#ffffff2e')

/**
 * Serves names with common words such as 鸡 or 肉, so it has to stay behind the special dishes: 大盘鸡
 * would fit here, too. The colour of the rim is picked after all pieces are strewn, because it is
 * a later argument of `plate`.
 */
const stew = (draw: Dice) =>
  plate(
    disc(200, 200, 108, draw.pick(['#c8562f', '#d98a3d', '#a8643a'])) +
      strewn(draw, 12, 92, chunk('#f4c27a', 22)) +
      strewn(draw, 10, 94, chunk('#7d3f28', 19), 1) +
      strewn(draw, 8, 92, chunk(draw.pick(['#3f9a57', '#f0b93c', '#e8694a']), 15), 2) +
      strewn(draw, 7, 90, leaf, 3),
    '#fff6e8',
    draw.pick(['#fff', '#e9d3b4', '#7fa8c9']),
  ) + chopsticks

const greens = (draw: Dice) => {
  // Light and deep are picked as a pair, so that the thick and thin strips always match.
  const [light, deep] = draw.pick([
    ['#a9d67c', '#4f9a4a'],
    ['#c39ad8', '#7a4f94'],
    ['#f7e2a0', '#d9b45a'],
  ])
  return (
    plate(
      strewn(draw, 22, 94, strip(light, 54, 13)) +
        strewn(draw, 14, 94, strip(deep, 44, 9), 1) +
        strewn(draw, 12, 90, (x, y) => disc(x, y, 6, '#fffbe8'), 2) +
        strewn(draw, 8, 94, chunk('#e2321f', 9), 3),
      '#f3f9ee',
    ) + chopsticks
  )
}

/**
 * A pale disc takes the place of the food, so the plate looks empty.
 */
const tableware = () => plate(disc(200, 200, 64, '#e3f0f6'), '#f4f8fb', '#fff', '#7fa8c9') + chopsticks

/** Food on its crockery, by words in the names; what stands first wins. */
export const dishes: [RegExp, (draw: Dice) => string][] = [
  [/套餐|便当|盒饭|打包盒/, setMeal],
  [/餐具/, tableware],
  [/木耳/, fungus],
  [/黄瓜/, cucumber],
  [/番茄.*面|西红柿.*面|鸡蛋面/, tomatoNoodles],
  [/凉皮|黄面|凉面/, coldNoodles],
  [/拌面|炒面/, mixedNoodles],
  [/面$|米粉|酸辣粉|汤饭/, beefNoodles],
  [/大盘鸡/, bigPlateChicken],
  [/椒麻|白切|凉拌/, pepperChicken],
  [/抓饭|炒饭|焖饭/, pilaf],
  [/馕包/, naanStew],
  [/丸子|羊汤|鸡汤/, meatballSoup],
  [/缸子/, mug],
  [/油塔|花卷|馒头|蒸/, steamer],
  [/包子|薄皮/, pockets],
  [/红柳|串/, skewers],
  [/手抓/, boiledLamb],
  [/烤肉|馕坑|羊排|全羊/, ribs],
  [/馕|饼/, naan],
  [/腿|翅/, drumsticks],
  [/粽|饺/, dumplings],
  [/蛋$/, eggs],
  [/汉堡/, burger],
  [/薯条/, fries],
  [/鸡|汤|肉|菜|锅|煲|鱼|蛋|豆腐|虾|筋/, stew],
  [/土豆|茄|豆角|西蓝花|藕/, greens],
]
