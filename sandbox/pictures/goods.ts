import { type Dice, dice } from '../network/dice'
import { box, type Colours, disc, downwards, drawing, line, shaded, shape, sign, times } from './drawing'
import { wares } from './wares'

const table = (draw: Dice) =>
  shaded(
    draw.pick([
      ['#f6e3cb', '#e8cba6'],
      ['#eef0f2', '#d8dde3'],
      ['#f9e9e0', '#efcfbf'],
      ['#e6efe6', '#cbdccb'],
    ]),
    fill => box(0, 0, 400, 400, fill),
  )

const crockery = (draw: Dice, inside: string, food: string) =>
  table(draw) +
  disc(206, 214, 150, '#00000018') +
  disc(200, 200, 150, '#fff') +
  disc(200, 200, 150, 'none', 'stroke="#e9ebef" stroke-width="4"') +
  disc(200, 200, 122, inside) +
  `<g transform="rotate(${draw.between(0, 180)} 200 200)">${food}</g>` +
  line('M352 60 372 330M368 58 388 328', '#a9784f', 6)

/** Pieces strewn over a plate. */
const strewn = (draw: Dice, count: number, reach: number, piece: (x: number, y: number, turn: number) => string) =>
  times(count, index => {
    const [turn, way] = [index * 2.4, reach * Math.sqrt((index + 0.5) / count)]
    return piece(Math.round(200 + Math.cos(turn) * way), Math.round(200 + Math.sin(turn) * way), draw.between(0, 180))
  })

const leaf = (x: number, y: number, turn: number) =>
  `<ellipse cx="${x}" cy="${y}" rx="11" ry="5" fill="#5fa84e" transform="rotate(${turn} ${x} ${y})"/>`
const chunk = (colour: string, size: number) => (x: number, y: number, turn: number) =>
  `<rect x="${x - size}" y="${y - size * 0.7}" width="${size * 2}" height="${size * 1.4}" rx="${size * 0.5}" fill="${colour}" transform="rotate(${turn} ${x} ${y})"/>`

const noodles = (draw: Dice) =>
  crockery(
    draw,
    '#f3b25e',
    times(9, index =>
      line(
        `M${104 + (index % 3) * 8} ${128 + index * 18}c40-30 60 30 100 0s60 24 88-4`,
        index % 2 ? '#ffe3a3' : '#ffd583',
        12,
      ),
    ) +
      strewn(draw, 7, 66, chunk('#b5603a', 15)) +
      strewn(draw, 6, 84, chunk('#e2503a', 10)) +
      strewn(draw, 9, 96, leaf),
  )

const rice = (draw: Dice) =>
  crockery(
    draw,
    '#fff3d9',
    strewn(
      draw,
      130,
      112,
      (x, y, turn) =>
        `<ellipse cx="${x}" cy="${y}" rx="8" ry="3.5" fill="${turn % 3 ? '#ffe09a' : '#fffaf0'}" transform="rotate(${turn} ${x} ${y})"/>`,
    ) +
      strewn(draw, 12, 92, chunk('#f08a3c', 9)) +
      strewn(draw, 6, 60, chunk('#a8583a', 18)) +
      strewn(draw, 6, 98, leaf),
  )

const stew = (draw: Dice) =>
  crockery(
    draw,
    draw.pick(['#c8562f', '#e9a24b', '#d98a3d']),
    strewn(draw, 14, 94, chunk('#f4c27a', 19)) +
      strewn(draw, 9, 98, chunk('#7d3f28', 14)) +
      strewn(draw, 8, 92, chunk('#3f9a57', 11)) +
      strewn(draw, 6, 70, chunk('#e8432f', 9)),
  )

const skewers = (draw: Dice) =>
  crockery(
    draw,
    '#f7efe4',
    times(4, index => {
      const y = 130 + index * 44
      return (
        line(`M78 ${y}h250`, '#caa072', 5) +
        times(5, piece => chunk(piece % 2 ? '#a14f2c' : '#c26a38', 18)(116 + piece * 40, y, 4))
      )
    }) + strewn(draw, 26, 104, (x, y) => disc(x, y, 2.6, '#ffd36b')),
  )

const buns = (draw: Dice) =>
  crockery(
    draw,
    '#f6ead8',
    strewn(
      draw,
      6,
      84,
      (x, y) =>
        disc(x + 3, y + 5, 38, '#00000014') +
        shaded(['#ffd89a', '#d98f46'], fill => disc(x, y, 37, fill)) +
        disc(x, y, 17, '#c97b38', 'opacity=".35"') +
        times(5, dot => disc(x - 16 + dot * 8, y - 8 + (dot % 2) * 14, 2.2, '#fff3d6')),
    ),
  )

function drink(draw: Dice, name: string) {
  const colours: Colours = /石榴|卡瓦斯/.test(name)
    ? ['#f0607a', '#b4264a']
    : /奶|茶/.test(name)
      ? ['#f0d2ac', '#c9935f']
      : ['#ffd56b', '#f59a2e']
  return (
    table(draw) +
    '<ellipse cx="206" cy="344" rx="92" ry="14" fill="#00000020"/>' +
    line('M214 180 246 48h34', '#ff6b45', 9) +
    shape('M122 104h156l-18 236a10 10 0 0 1-10 8H150a10 10 0 0 1-10-8Z', '#ffffff', 'opacity=".62"') +
    shaded(colours, fill => shape('M128 160h144l-14 172a8 8 0 0 1-8 8H150a8 8 0 0 1-8-8Z', fill), downwards) +
    times(
      4,
      index =>
        `<rect x="${146 + index * 27}" y="${168 + (index % 2) * 22}" width="26" height="26" rx="6" fill="#fff" opacity=".42" transform="rotate(${index * 17 - 20} ${159 + index * 27} 182)"/>`,
    ) +
    box(112, 94, 176, 15, '#fff', 7) +
    line('M146 190l8 118', '#fff', 7, 'opacity=".5"')
  )
}

function fruit(draw: Dice, name: string) {
  const [light, deep]: Colours = /苹果|石榴/.test(name)
    ? ['#ff8d78', '#d8342f']
    : /葡萄/.test(name)
      ? ['#d7ec8f', '#92b93f']
      : ['#fbe08a', '#d9b03f']
  const one = (x: number, y: number, size: number) =>
    `<ellipse cx="${x + 4}" cy="${y + size}" rx="${size}" ry="${size * 0.18}" fill="#00000018"/>` +
    shaded([light, deep], fill => disc(x, y, size, fill)) +
    disc(x - size * 0.35, y - size * 0.38, size * 0.2, '#fff', 'opacity=".55"')
  const stalk = (x: number, y: number) => line(`M${x} ${y}c0-14 4-22 12-28`, '#7a5a38', 6) + leaf(x + 22, y - 16, 150)
  if (/葡萄/.test(name)) {
    const rows = [5, 4, 3, 2, 1]
    return (
      table(draw) +
      rows
        .map((count, row) => times(count, index => one(200 + (index - (count - 1) / 2) * 50, 128 + row * 44, 27)))
        .join('') +
      stalk(200, 104)
    )
  }
  return (
    table(draw) +
    one(140, 244, 70) +
    stalk(140, 178) +
    one(268, 250, 64) +
    stalk(268, 190) +
    one(204, 176, 68) +
    stalk(204, 112)
  )
}

function bedroom(draw: Dice) {
  const cover = draw.pick(['#7e9bd1', '#e29a78', '#8dbb9b'])
  return (
    shaded(['#f4ece1', '#e7dac8'], fill => box(0, 0, 400, 400, fill), downwards) +
    box(0, 318, 400, 82, '#b98f68') +
    shaded(['#8fc9ff', '#e6f5ff'], fill => box(52, 56, 112, 120, fill, 6), downwards) +
    line('M108 56v120M52 116h112', '#fff', 6) +
    box(196, 120, 176, 150, '#9a6d4b', 14) +
    box(188, 220, 196, 96, '#fff', 12) +
    box(188, 250, 196, 72, cover, 12) +
    box(210, 196, 70, 42, '#fff', 14) +
    box(292, 196, 70, 42, '#fff', 14) +
    box(120, 262, 46, 58, '#8a6040', 5) +
    shape('M126 222h34l9 30h-52Z', '#ffd98a') +
    line('M143 252v12', '#8a6040', 5)
  )
}

function parcel(draw: Dice, name: string) {
  const [, glyph, colour] = /水|料|液/.test(name)
    ? [0, 'drop' as const, '#3f9fe0']
    : /线|电/.test(name)
      ? [0, 'bolt' as const, '#4a4f5a']
      : [
          0,
          draw.pick(['gift', 'star', 'heart', 'sparkle'] as const),
          draw.pick(['#ff6b45', '#c48a3a', '#58a74d', '#7a66f2']),
        ]
  const bottle = /水|料|液|蜜/.test(name)
  return (
    table(draw) +
    '<ellipse cx="206" cy="346" rx="104" ry="14" fill="#00000020"/>' +
    (bottle
      ? box(170, 52, 60, 30, colour, 8) +
        shape(
          'M174 82h52v24c32 12 40 32 40 58v160a22 22 0 0 1-22 22h-88a22 22 0 0 1-22-22V164c0-26 8-46 40-58Z',
          '#f3fbff',
        ) +
        shape('M134 178h132v96H134Z', colour) +
        line('M152 300v22', '#cfe4f0', 7)
      : shaded(
          ['#ffffff', '#f1f2f5'],
          fill => shape('M112 82h176l14 250a14 14 0 0 1-14 14H112a14 14 0 0 1-14-14Z', fill),
          downwards,
        ) +
        box(110, 64, 180, 26, colour, 5) +
        shape('M105 176h190l5 98H100Z', colour)) +
    sign(glyph, '#fff', 64, 168, 193)
  )
}

const dishes: [RegExp, (draw: Dice, name: string) => string][] = [
  [/黄瓜|木耳/, stew],
  [/抓饭|套餐|米饭|炒饭|自热/, rice],
  [/拌面|牛肉面|鸡蛋面|凉皮|黄面|粉|面$/, noodles],
  [/红柳|烤肉|串/, skewers],
  [/包子|馕|油塔|粽|饼|丸子$/, buns],
  [/奶茶|果汁|石榴汁|卡瓦斯|咖啡|冰淇淋|汁|茶/, drink],
  [/瓜$|苹果|香梨|梨$|葡萄$|石榴$|哈密瓜/, fruit],
  [/房|标准间/, bedroom],
  [/牛肉干|葡萄干|枣|核桃|巴达木|蜜|水$|玻璃水|饮料|湿巾|线|枕/, parcel],
  [/鸡|汤|肉|菜|黄瓜|木耳|腿|锅|煲/, stew],
]

export function goods(name: string) {
  const draw = dice(name)
  const ware = wares.find(([words]) => words.test(name))?.[1]
  if (ware) return drawing(400, 400, table(draw) + ware(draw))
  return drawing(400, 400, (dishes.find(([words]) => words.test(name))?.[1] ?? parcel)(draw, name))
}
