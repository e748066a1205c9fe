/*
 * Draws a shop front, or a shop's square mark, from nothing but the shop's name. The name is
 * matched against an ordered table of trades, which yields a glyph, a choice of colours and the
 * function for the front; dice made from the same name pick the colour and then vary details of
 * some fronts. A front returns joined markup for a field of 400 by 400, painted from back to
 * front, so the order of its pieces decides what covers what. The mark uses a table of its own
 * first and falls back to the trade's glyph and colour.
 */
import { type Dice, dice } from '../network/dice'
import { type Colours, box, disc, downwards, drawing, line, shaded, shape, sign, times } from './drawing'
import type { Glyph } from './glyphs'

/**
 * What a front gets to work with. Fronts destructure just the fields they use, so several of them
 * ignore the glyph or the dice.
 */
interface Look {
  /**
   * The same dice that have already picked `colour`, so a front's own draws come after that one.
   * Adding or reordering draws inside a front can shift the details drawn later.
   */
  draw: Dice
  /**
   * One of the colours in the matching row of `trades`. `van` and `garage` compare it with a
   * literal to keep the awning or the car from blending in, so changing '#2f9e8a' or '#56627a' in
   * the table means changing it there too.
   */
  colour: string
  /**
   * Also serves as the sign of the shop's mark, so it matters even for trades whose front doesn't
   * show it.
   */
  glyph: Glyph
}

/**
 * Height at which the ground begins. The ground's depth of 52 is written out separately in
 * `behind` and completes the 400, so both must change together. Many walls end at 350 and overlap
 * the ground by 2, which leaves no gap.
 */
const FLOOR = 348

/**
 * `x` and `y` are the centre. The sign is 1.3 radii wide and starts 0.65 radii before the centre:
 * with radius 24 at 200, 146 it measures 31.2 and begins at 184.4, 130.4.
 */
const badge = (glyph: Glyph, colour: string, x: number, y: number, radius: number) =>
  disc(x, y, radius, '#fff') + sign(glyph, colour, radius * 1.3, x - radius * 0.65, y - radius * 0.65)

/**
 * Has to come first in a front, since the sky fills the whole field and would hide whatever was
 * painted before it.
 */
const behind = (sky: Colours, floor: string) =>
  shaded(sky, fill => box(0, 0, 400, 400, fill), downwards) + box(0, FLOOR, 400, 52, floor)

/**
 * Stripes with a half-round lower edge. The arc adds half a strip to `depth`, so a depth of 16
 * with strips of 43.2 hangs down 37.6 units in all.
 */
const awning = (x: number, y: number, width: number, colour: string, depth = 40) => {
  // Aims at strips of about 40 units. A width of 328 gives 8.2 and so 8 strips; 216 gives 5.4 and
  // so 5. The width must be at least 20, or the count rounds to zero.
  const strips = Math.round(width / 40)
  // Dividing the width again lets the last strip end exactly at the right edge: 328 / 8 = 41 and
  // 216 / 5 = 43.2.
  const strip = width / strips
  // Even strips take the colour, so an odd count shows it at both ends, while an even count ends
  // in white.
  return times(strips, index =>
    shape(
      `M${x + index * strip} ${y}h${strip}v${depth}a${strip / 2} ${strip / 2} 0 0 1-${strip} 0Z`,
      index % 2 ? '#ffffff' : colour,
    ),
  )
}

/**
 * Two wisps, the second 20 units to the right, rising from `x`, `y` at their lower ends; 1.3 as
 * the size makes them 46.8 high. The minus signs in the path stand directly before the scaled
 * numbers, so `size` has to be positive or a doubled sign would break the path.
 */
const steam = (x: number, y: number, size = 1) =>
  line(
    `M${x} ${y}c${-10 * size}-${14 * size} ${10 * size}-${20 * size} 0-${36 * size}M${x + 20 * size} ${y}c${-10 * size}-${14 * size} ${10 * size}-${20 * size} 0-${36 * size}`,
    '#ffffff',
    5 * size,
    'opacity=".85"',
  )

/**
 * The leaves are painted first so that the pot hides their lower part. The pot reaches from 334 to
 * 352, a little into the ground, which makes it stand rather than float.
 */
const pot = (x: number) => disc(x, FLOOR - 18, 17, '#6fa85b') + box(x - 12, FLOOR - 14, 24, 18, '#c77b52', 3)

/**
 * `y` is roughly the line of the shelf. The height stays 26 and only the top varies, from 18 to 26
 * above `y`, so a bottle can reach up to 8 below it; in `glassShop` the board is therefore painted
 * after the bottles. Width follows spacing, leaving a gap of 6: 18 apart gives bottles 12 wide.
 * Every bottle uses two draws, first for its height and then for its colour.
 */
const bottles = (draw: Dice, x: number, y: number, count: number, apart = 18) =>
  times(count, index =>
    box(
      x + index * apart,
      y - draw.between(18, 26),
      apart - 6,
      26,
      draw.pick(['#ff8a5c', '#7bbf6a', '#f6c453', '#e86f6f', '#6aa8e8']),
      3,
    ),
  )

/** A small shop with a striped awning. */
const shopFront = ({ draw, colour, glyph }: Look) =>
  behind(['#cfe8f7', '#f7efe2'], '#d9d2c5') +
  box(52, 60, 296, 290, draw.pick(['#fff4e6', '#fdf0ea', '#f6f1e7'])) +
  box(36, 56, 328, 84, colour, 10) +
  badge(glyph, colour, 200, 97, 33) +
  shaded(['#ffe9b8', '#ffcf8a'], fill => box(76, 214, 140, 96, fill, 6), downwards) +
  bottles(draw, 86, 288, 7) +
  box(240, 214, 84, 136, '#7a5a48', 6) +
  shaded(['#bfe0f2', '#e6f3fa'], fill => box(250, 226, 64, 76, fill, 4)) +
  awning(36, 138, 328, colour, 34) +
  pot(64) +
  pot(224)

/** A wooden front with cloth over its door and a giant bowl on the roof. */
const bowlHouse = ({ colour }: Look) =>
  behind(['#fde3c4', '#fff6ea'], '#cfae8a') +
  steam(176, 52, 1.3) +
  '<ellipse cx="200" cy="74" rx="92" ry="18" fill="#ffe3a3"/>' +
  line('M132 72c20 12 38-10 62 2s42-8 70 0', '#f3b25e', 7) +
  disc(224, 68, 13, '#fff') +
  disc(224, 68, 6, '#ffb340') +
  shape('M106 74c12 14 176 14 188 0 0 44-28 66-62 74h-64c-34-8-62-30-62-74Z', colour) +
  line('M120 98c20 10 140 10 160 0', '#ffffffaa', 6) +
  box(44, 146, 312, 22, '#6d4630', 4) +
  box(60, 168, 280, 182, '#a9744c') +
  times(9, plank => box(60 + plank * 32, 168, 3, 182, '#00000014')) +
  box(132, 176, 136, 174, '#3e2a20') +
  times(4, index => box(134 + index * 34, 176, 31, 74, colour, 3) + disc(149 + index * 34, 208, 9, '#ffffffdd')) +
  times(
    2,
    index =>
      box(76 + index * 204, 196, 44, 70, '#ffdf9a', 3) +
      line(`M${98 + index * 204} 196v70M${76 + index * 204} 230h44`, '#6d4630', 4),
  ) +
  times(
    2,
    index => line(`M${72 + index * 256} 168v16`, '#6d4630', 4) + box(58 + index * 256, 184, 28, 38, '#e8432f', 12),
  )

/** A restaurant with arches and a tiled edge. */
const hall = ({ colour, glyph }: Look) =>
  behind(['#9fd4e8', '#fdf1dc'], '#dcc9a6') +
  box(34, 92, 332, 258, '#f3ddb2') +
  box(24, 74, 352, 30, '#2f9e9a', 4) +
  times(11, index => shape(`M${34 + index * 31} 89l10-9 10 9-10 9Z`, '#fff')) +
  box(120, 118, 160, 56, colour, 8) +
  badge(glyph, colour, 200, 146, 24) +
  times(3, index => {
    // The arches start at 54, 158 and 262; the middle one is the dark door and the other two are
    // lit windows. The outer arch spans `x - 6` to `x + 90` and the inner one `x + 2` to `x + 82`,
    // so painting the inner one second leaves a frame of 8. The dividing bar stands at `x + 42`,
    // which for the door is 200, the middle of the picture.
    const [x, fill] = [54 + index * 104, index === 1 ? '#7a4b35' : '#ffd88f']
    return (
      shape(`M${x - 6} ${FLOOR}v-92q0-44 48-66 48 22 48 66v92Z`, '#c98d4f') +
      shape(`M${x + 2} ${FLOOR}v-90q0-36 40-56 40 20 40 56v90Z`, fill) +
      line(`M${x + 42} ${FLOOR}v-136`, '#c98d4f', 5)
    )
  }) +
  disc(180, 296, 5, '#ffd88f')

/** A market stall in the evening, below a string of lights. */
const nightStall = ({ draw, colour }: Look) =>
  behind(['#2e2f63', '#a85a6e'], '#4a3a55') +
  times(14, () => disc(draw.between(10, 390), draw.between(8, 70), 1.6, '#fff')) +
  box(60, 130, 10, 220, '#5b3b2a') +
  box(330, 130, 10, 220, '#5b3b2a') +
  shaded(['#ffdc8a', '#ff9a4a'], fill => box(70, 150, 260, 110, fill)) +
  shape('M36 132 84 66h232l48 66Z', colour) +
  times(3, index => shape(`M${98 + index * 82} 66h40l${6 + index * 8} 66h-56Z`, '#ffffff33')) +
  line('M30 150q85 44 170 10t170-10', '#3b2a3f', 3) +
  times(9, index => disc(46 + index * 39, 158 + Math.sin(index * 1.1) * 12, 7, '#fff0b0')) +
  times(
    2,
    index => box(84 + index * 200, 148, 32, 42, '#f0442e', 14) + line(`M${100 + index * 200} 190v14`, '#ffd35c', 4),
  ) +
  steam(150, 226, 1.1) +
  steam(226, 226, 1.1) +
  box(92, 246, 216, 18, '#3a2f3a', 4) +
  times(
    8,
    index =>
      line(`M${104 + index * 27} 258 ${112 + index * 27} 214`, '#d9a06a', 4) +
      box(100 + index * 27, 222, 15, 24, '#a3492a', 5),
  ) +
  box(48, 262, 304, 88, '#8a5536', 6) +
  box(48, 262, 304, 14, '#b3764c', 6) +
  times(5, index => box(66 + index * 56, 290, 40, 44, '#7a4a2e', 4))

/** A van that sells from its side. */
const van = ({ draw, colour, glyph }: Look) =>
  behind(['#ffe9d2', '#fffaf3'], '#cdbfae') +
  disc(322, 92, 40, '#ffd98a', 'opacity=".7"') +
  shape('M36 128a26 26 0 0 1 26-26h208c50 0 84 40 96 100v98a12 12 0 0 1-12 12H48a12 12 0 0 1-12-12Z', colour) +
  box(36, 236, 330, 26, '#ffffffcc') +
  shape('M290 130c26 8 44 34 52 76h-52Z', '#cdeaf7') +
  box(64, 138, 196, 82, '#4a3328', 4) +
  shaded(['#fff0cc', '#ffd28a'], fill => box(70, 144, 184, 70, fill)) +
  bottles(draw, 82, 206, 5, 22) +
  badge(glyph, colour, 222, 180, 21) +
  awning(54, 124, 216, colour === '#2f9e8a' ? '#ff8a5c' : '#2f9e8a', 16) +
  box(56, 218, 212, 12, '#fff', 4) +
  [110, 298].map(x => disc(x, 316, 34, '#33373f') + disc(x, 316, 15, '#d9dde4')).join('')

/** A bright shop behind glass, with full shelves. */
const glassShop = ({ draw, colour, glyph }: Look) =>
  behind(['#dfe9f2', '#f7fafc'], '#c3c8d0') +
  box(26, 76, 348, 274, '#39424f', 6) +
  box(26, 76, 348, 66, colour, 6) +
  box(26, 142, 348, 8, '#ffffff') +
  badge(glyph, colour, 74, 109, 24) +
  [116, 196, 256].map((x, index) => box(x, 98, [66, 46, 84][index]!, 22, '#ffffffe0', 6)).join('') +
  shaded(['#fffbe9', '#ffe9b4'], fill => box(40, 160, 320, 190, fill), downwards) +
  times(
    3,
    row =>
      bottles(draw, 52, 208 + row * 52, 6) +
      box(44, 210 + row * 52, 116, 5, '#b98f68') +
      bottles(draw, 272, 208 + row * 52, 4) +
      box(266, 210 + row * 52, 88, 5, '#b98f68'),
  ) +
  box(170, 172, 92, 178, '#cfe6f2') +
  line('M216 172v178M206 256v26M226 256v26', '#39424f', 5)

/** Crates of fruit below a parasol. */
const fruitStand = ({ draw, colour }: Look) => {
  // Eight fruits in two rows of four, 27 apart, the second row 16 higher: index 5 lands in column
  // 1 at `x + 45`, `y - 10`. The board begins at `y + 10` and is painted afterwards, so the lower
  // row seems to lie inside it.
  const crate = (x: number, y: number, [light, deep]: Colours) =>
    times(8, index =>
      shaded([light, deep], fill => disc(x + 18 + (index % 4) * 27, y + 6 - Math.floor(index / 4) * 16, 16, fill)),
    ) +
    box(x, y + 10, 118, 36, '#c98d55', 4) +
    line(`M${x + 6} ${y + 28}h106`, '#a56d3a', 4)
  // The pole comes before the cloth and the crates because both must cover it. Upper crates end at
  // 222 + 46 = 268, just where the topmost fruit of the lower crates begins (294 - 10 - 16), so
  // moving one row means moving the other. The dice vary only the third upper crate.
  return (
    behind(['#bfe6c8', '#f6fbe9'], '#cdb58c') +
    line('M200 80v270', '#8a6040', 9) +
    shape('M30 150C48 66 124 34 200 34s152 32 170 116Z', colour) +
    shape('M106 150C114 74 160 36 200 34c40 2 86 40 94 116Z', '#ffffff') +
    shape('M164 150c4-70 20-110 36-116 16 6 32 46 36 116Z', colour) +
    crate(20, 222, ['#ff8d78', '#d8342f']) +
    crate(142, 222, ['#fbe08a', '#dcab34']) +
    crate(
      264,
      222,
      draw.pick([
        ['#c6e07c', '#86ad36'],
        ['#b98be0', '#7a4bb0'],
      ]),
    ) +
    crate(50, 294, ['#ffc07a', '#ee8a2c']) +
    crate(226, 294, ['#9fd67c', '#4f9a4a'])
  )
}

/** A clay oven whose fire glows. */
const oven = ({ colour }: Look) =>
  behind(['#f7d9b6', '#fff3e2'], '#c9a27a') +
  shape('M20 122 200 40l180 82v22H20Z', colour) +
  times(5, index => shape(`M${200 + (index - 2) * 8} 44l${(index - 2) * 66 - 14} 100h28Z`, '#ffffff44')) +
  box(34, 144, 10, 206, '#7a5138') +
  box(356, 144, 10, 206, '#7a5138') +
  steam(150, 176, 1.4) +
  steam(222, 172, 1.4) +
  shaded(['#d9995f', '#a9683a'], fill => shape(`M84 ${FLOOR}c-8-96 34-150 116-150s124 54 116 150Z`, fill), downwards) +
  '<ellipse cx="200" cy="204" rx="54" ry="15" fill="#6b3d22"/><ellipse cx="200" cy="206" rx="42" ry="10" fill="#ffb340"/>' +
  shape(`M158 ${FLOOR}v-44a42 40 0 0 1 84 0v44Z`, '#5a2f1b') +
  shape(`M174 ${FLOOR}c-8-30 14-34 16-58 22 16 10 28 22 30 4-6 4-12 4-16 18 18 16 32 8 44Z`, '#ff8a2c') +
  times(
    3,
    index =>
      disc(60, 330 - index * 15, 24, index % 2 ? '#e9b063' : '#f3c47e') + disc(60, 330 - index * 15, 9, '#c98a45'),
  ) +
  times(
    2,
    index =>
      disc(342, 330 - index * 15, 24, index % 2 ? '#f3c47e' : '#e9b063') + disc(342, 330 - index * 15, 9, '#c98a45'),
  )

/** Rooms above a door, some of them lit. */
const inn = ({ draw, colour, glyph }: Look) =>
  behind(['#3c4a86', '#d9a2a0'], '#5d5470') +
  disc(330, 60, 20, '#fff3d0') +
  box(70, 56, 260, 294, '#f4e9de') +
  box(58, 44, 284, 18, colour, 4) +
  times(9, index =>
    box(92 + (index % 3) * 80, 82 + Math.floor(index / 3) * 62, 56, 42, draw.chance(0.6) ? '#ffd27a' : '#7f93bd', 4),
  ) +
  box(96, 268, 208, 18, colour, 4) +
  box(156, 286, 88, 64, '#ffe3a6') +
  line('M200 286v64', colour, 5) +
  box(306, 120, 52, 84, colour, 8) +
  sign(glyph, '#fff', 38, 313, 142)

/** A garage with a car on the lift. */
const garage = ({ colour, glyph }: Look) =>
  behind(['#cfd9e4', '#eef2f6'], '#9aa3b0') +
  box(30, 70, 340, 280, '#5a6678', 6) +
  box(30, 70, 340, 58, '#ffc233', 6) +
  times(9, index => shape(`M${44 + index * 40} 118h18l14-38h-18Z`, '#39424f')) +
  box(56, 142, 288, 208, '#2e3644') +
  times(4, index => line(`M56 ${150 + index * 10}h288`, '#4a5568', 4)) +
  shape(
    'M92 262c0-14 8-18 26-20l28-32c4-4 8-6 14-6h66c8 0 12 2 18 8l24 30 24 4c12 2 14 10 14 22v6H92Z',
    colour === '#56627a' ? '#ff6b45' : colour,
  ) +
  shape('M156 216h30v26h-52ZM196 216h30l20 26h-50Z', '#cfe6f2') +
  disc(134, 274, 19, '#14181f') +
  disc(264, 274, 19, '#14181f') +
  disc(134, 274, 8, '#c9ccd3') +
  disc(264, 274, 8, '#c9ccd3') +
  box(90, 296, 220, 10, '#ffc233', 4) +
  box(192, 306, 16, 44, '#8b93a1') +
  badge(glyph, '#56627a', 334, 99, 24)

/** What a name says about the trade: its sign, its colours and its front. */
const trades: [RegExp, Glyph, string[], (look: Look) => string][] = [
  [/烤|馕|坑/, 'plate', ['#e0742f', '#c9553a'], oven],
  [/小吃|夜市|巴扎/, 'plate', ['#e0442f', '#d98a1f', '#7a4fb0'], nightStall],
  [/面|粉|汤|凉皮|泡馍/, 'bowl', ['#d8432f', '#2f6f8c', '#3d7a4f'], bowlHouse],
  [/鸡|宴|菜|鱼/, 'bowl', ['#c9452f', '#8a5a2f', '#3f6f8c'], hall],
  [/茶|鲜榨/, 'cup', ['#2f9e8a', '#d9607a', '#5a72c4'], van],
  [/瓜|果/, 'fruit', ['#e0483a', '#4f9a4a', '#f0962c'], fruitStand],
  [/房|宿|酒店|客栈/, 'bed', ['#5a72c4', '#8a4f5f'], inn],
  [/车|汽修/, 'wrench', ['#56627a'], garage],
  [/农|特产|礼/, 'gift', ['#b7793a', '#7a8f3a'], shopFront],
  [/餐|饭|食|厨/, 'bowl', ['#e8553a', '#4f8f5a'], shopFront],
  [/咖啡|汉堡|饮/, 'cup', ['#8a5f43', '#d9483a'], shopFront],
  [/./, 'bag', ['#3f86d8', '#25a05d', '#e8553a'], glassShop],
]

/**
 * Needs a name with at least one character. The last row of `trades` matches any character except
 * a line break, which is what justifies the `!`; for an empty name nothing matches and the
 * destructuring throws.
 */
function lookOf(name: string) {
  const draw = dice(name)
  // The first matching row wins, so the order of `trades` is part of the rules. "果茶" meets 茶
  // before 果 and becomes a van with a cup, not a fruit stand. A new trade must stand above broader
  // rows that share its characters, and above the final catch-all.
  const [, glyph, colours, front] = trades.find(([words]) => words.test(name))!
  return { draw, glyph, colour: draw.pick(colours), front }
}

/**
 * Splits the drawing function from the rest of the look and calls it with that rest, so a new kind
 * of front needs just a function and a row in `trades`.
 */
export function store(name: string) {
  const { front, ...look } = lookOf(name)
  return drawing(400, 400, front(look))
}

/**
 * Words that outrank the trade for the mark, though not for the front: "奶茶" gets the drop on blue
 * from here, while `store` still draws it as a van. Here too the first match wins, and the colour
 * is fixed instead of picked.
 */
const marks: [RegExp, Glyph, string][] = [
  [/途憩/, 'cup', '#ff5034'],
  [/枣/, 'fruit', '#b5382a'],
  [/奶/, 'drop', '#3f86d8'],
  [/户外/, 'flag', '#b7691f'],
  [/手作/, 'sparkle', '#8a4fa8'],
  [/电器/, 'bolt', '#23877a'],
]

/** The mark of a shop. */
export function shop(name: string) {
  // Worked out even when a row of `marks` matches, so the name must not be empty here either.
  const look = lookOf(name)
  // The empty first element merely fills the place of the pattern, so that a found row and the
  // fallback can be taken apart in the same way.
  const [, glyph, colour] = marks.find(([words]) => words.test(name)) ?? ['', look.glyph, look.colour]
  // 42 + 116 + 42 = 200, which centres the sign across the square.
  return drawing(200, 200, box(0, 0, 200, 200, colour) + sign(glyph, '#fff', 116, 42))
}
