/*
 * Turns words in the name of a drink or an ice into a picture, by way of a table that pairs
 * patterns with drawing functions. Each function returns a fragment without an `svg` root, so its
 * caller has to supply one. They share one signature, but only the coffees and the cone use the
 * dice they are handed, to vary their colours; the others come out the same every time.
 */
import type { Dice } from '../network/dice'
import { box, type Colours, disc, downwards, line, shaded, shape, times } from './drawing'

const ground = '<ellipse cx="206" cy="346" rx="112" ry="15" fill="#00000020"/>'

/**
 * Takes its colours first and returns the drawing function, so one shape serves several rows of
 * the table. The straw comes before the translucent cup and the drink, which therefore cover its
 * lower end. The five cubes start at x 134 and step by 27, alternate between y 160 and 186, and
 * tilt from -20 to 48 degrees. The six spokes of the fruit are 1.047 radians, about 60 degrees,
 * apart.
 */
const glass = (colours: Colours, fruit: Colours) => () =>
  ground +
  line('M214 180 246 44h36', '#ff6b45', 10) +
  shape('M114 96h172l-20 240a12 12 0 0 1-12 10H146a12 12 0 0 1-12-10Z', '#ffffff', 'opacity=".6"') +
  shaded(colours, fill => shape('M121 150h158l-15 178a9 9 0 0 1-9 9H145a9 9 0 0 1-9-9Z', fill), downwards) +
  times(
    5,
    index =>
      `<rect x="${134 + index * 27}" y="${160 + (index % 2) * 26}" width="28" height="28" rx="7" fill="#fff" opacity=".4" transform="rotate(${index * 17 - 20} ${148 + index * 27} 176)"/>`,
  ) +
  disc(290, 104, 40, fruit[1]) +
  disc(290, 104, 33, fruit[0]) +
  times(6, part =>
    line(`M290 104L${290 + Math.cos(part * 1.047) * 30} ${104 + Math.sin(part * 1.047) * 30}`, '#fff', 4),
  ) +
  line('M142 176l10 130', '#fff', 8, 'opacity=".5"')

/** Milk tea as it is served on the steppe. */
const bowlOfTea = () =>
  ground +
  line('M164 92c-10-16 10-24 0-42M204 88c-10-16 10-24 0-42M244 92c-10-16 10-24 0-42', '#fff', 8, 'opacity=".8"') +
  box(146, 304, 108, 34, '#e6e9ef', 8) +
  shaded(
    ['#ffffff', '#dfe5ee'],
    fill => shape('M56 142c10 18 278 18 288 0 2 96-50 160-102 172h-84C106 302 54 238 56 142Z', fill),
    'x2="1"',
  ) +
  '<ellipse cx="200" cy="142" rx="146" ry="40" fill="#fff"/><ellipse cx="200" cy="144" rx="132" ry="32" fill="#d9a878"/><ellipse cx="176" cy="138" rx="46" ry="9" fill="#ecc9a2"/>' +
  times(7, index =>
    disc(104 + index * 32, 226 + Math.sin((index / 6) * 3.14) * 22, 9, index % 2 ? '#2f8fae' : '#e8694a'),
  )

/**
 * The handle comes first so that the body hides its ends: it starts at x 282, while the body
 * reaches to 288. The foam comes last and covers the upper rim.
 */
const stein = () =>
  ground +
  line('M282 168c66-8 66 108 0 102', '#ffffffcc', 24) +
  shaded(
    ['#f4b13c', '#b5601a'],
    fill => shape('M104 130h184v196a16 16 0 0 1-16 16H120a16 16 0 0 1-16-16Z', fill),
    downwards,
  ) +
  times(4, index => box(122 + index * 42, 160, 20, 160, '#ffffff38', 10)) +
  [112, 152, 196, 240, 278].map((x, index) => disc(x, 122 - (index % 2) * 14, 32, '#fffaf0')).join('') +
  shape('M96 130h200c0 30-24 28-30 46-8 20-26 4-30-10-10 10-24 8-34-4-20 20-50 12-58 0-20 16-48 0-48-32Z', '#fffaf0')

/**
 * Seen from above, as circles around 200, 200 that shrink from 160 to 92; each must follow the
 * larger one or it would be hidden. The `rim` colour shows as a ring 12 wide, between radius 104
 * and 92.
 */
const cupOf = (draw: Dice, rim: string, coffee: string) =>
  '<ellipse cx="208" cy="214" rx="164" ry="156" fill="#00000018"/>' +
  disc(200, 200, 160, draw.pick(['#f4f6f9', '#33574f', '#d9694a'])) +
  disc(200, 200, 118, '#ffffff') +
  line('M306 250l40 34', '#fff', 30) +
  disc(200, 200, 104, rim) +
  disc(200, 200, 92, coffee)

const latte = (draw: Dice) =>
  cupOf(draw, '#9a5f38', '#b97a4c') +
  shape('M200 274c-66-38-80-72-80-100a38 38 0 0 1 80-16 38 38 0 0 1 80 16c0 28-14 62-80 100Z', '#fff1dc') +
  shape('M200 240c-40-24-50-44-50-62a24 24 0 0 1 50-8 24 24 0 0 1 50 8c0 18-10 38-50 62Z', '#c98f60')

const cone = (draw: Dice) => {
  // Both colours come from one pick, so they stay a matching pair; two separate picks could mix
  // the rows.
  const [top, low] = draw.pick([
    ['#fff6e4', '#ffd0d9'],
    ['#f7a8b8', '#fff1d6'],
    ['#bfe3c0', '#fff6e4'],
  ])
  // The waffle goes first because the scoops hang over its edge: the side ones reach down to y
  // 222, and the waffle begins at 200.
  return (
    ground +
    shaded(['#f2bf7c', '#d08f46'], fill => shape('M124 200h152L206 346h-12Z', fill)) +
    line('M148 212l72 92M184 206l48 62M252 212l-72 92M216 206l-48 62', '#b87632', 4) +
    disc(152, 176, 46, low) +
    disc(248, 176, 46, low) +
    disc(200, 160, 62, low) +
    disc(200, 104, 52, top) +
    disc(200, 52, 15, '#e2392d') +
    line('M204 40c4-14 12-18 22-20', '#5f8a3c', 5) +
    disc(180, 86, 12, '#ffffffaa')
  )
}

/** What is drunk or licked, by words in the names; what stands first wins. */
export const drinks: [RegExp, (draw: Dice) => string][] = [
  [/咸奶茶|酥油茶/, bowlOfTea],
  [/卡瓦斯|啤/, stein],
  [/美式/, draw => cupOf(draw, '#7a4526', '#3f2314')],
  [/咖啡|拿铁/, latte],
  [/冰淇淋|雪糕/, cone],
  [/石榴(?!$)/, glass(['#f0607a', '#b4264a'], ['#e2465f', '#a82440'])],
  [/奶茶/, glass(['#f0d2ac', '#b9805a'], ['#c98f60', '#8a5a3a'])],
  [/茶/, glass(['#e89a3c', '#b5561f'], ['#ffe36b', '#f0b92c'])],
  [/汁|饮$/, glass(['#ffd56b', '#f59a2e'], ['#ffb84a', '#f08a2c'])],
]
