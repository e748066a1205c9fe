/*
 * Draws the mall's small pictures as SVG and gathers them by key in `mallPictures`. Goods come
 * from `thing`, with dice made from their own name, and `cut` fits them into a field of 200; signs
 * go through `glyph` or `onDisc` on a field of 48. `named` turns lists of pairs into keyed
 * pictures, which are spread into the one record, where a later equal key would win.
 */
import { dice } from '../network/dice'
import { at, box, type Colours, disc, drawing, orange, shaded, sign } from './drawing'
import { thing } from './goods'

/**
 * Keeps the thing centred on 100, 100 at any scale, taking it as 400 wide: size 0.38 starts it at
 * 100 − 76 = 24 and makes it 152 wide, while 0.5 starts at 0 and fills the field.
 */
const cut = (name: string, size = 0.5) => at(100 - 200 * size, 100 - 200 * size, size, thing(name, dice(name)))

/** A thing on a round ground, for the entries of the mall's home. */
const entry = (name: string, colours: Colours) =>
  drawing(200, 200, shaded(colours, fill => disc(100, 100, 98, fill)) + cut(name, 0.38))

const peach: Colours = ['#fff1e6', '#ffd9bd']
const mint: Colours = ['#ecf8ee', '#c9ebd2']
const sky: Colours = ['#eaf4ff', '#c8e0fa']
const lilac: Colours = ['#f3efff', '#dcd2fb']
const straw: Colours = ['#fff8df', '#fbe6a6']

/**
 * The position gives the key: the first entry becomes `mall/category-01`, the tenth
 * `mall/category-10`. Moving a row therefore changes the pictures of those after it.
 */
const entries: [string, Colours][] = [
  ['若羌灰枣', peach],
  ['大米', mint],
  ['石榴汁', lilac],
  ['灭火器', sky],
  ['帐篷', straw],
  ['电饭煲', sky],
  ['耳机', mint],
  ['收纳箱', peach],
  ['手表', lilac],
  ['优惠券', straw],
  ['保温杯', sky],
  ['苹果', mint],
  ['礼物', peach],
  ['花帽', straw],
  ['洗车券', lilac],
]

const promoted = { '01': '帐篷', '02': '石榴汁', '03': '电饭煲', '04': '花帽', '05': '大米', 'smart-tech': '手表' }

const named = (start: string, pictures: [string, string][]) =>
  Object.fromEntries(pictures.map(([name, picture]) => [start + name, picture]))

/**
 * `more` is spread after the weight and may be left out, since spreading undefined adds nothing;
 * with a fill the sign becomes solid.
 */
const glyph = (...[name, colour, more]: [Parameters<typeof sign>[0], string, { fill: string }?]) =>
  drawing(48, 48, sign(name, colour, 44, 2, 2, { weight: 2, ...more }))
/**
 * The sign is centred, as 10 + 28 + 10 = 48.
 */
const onDisc = (name: Parameters<typeof sign>[0]) =>
  drawing(48, 48, shaded(orange, fill => disc(24, 24, 23, fill)) + sign(name, '#fff', 28, 10, 10, { weight: 2.4 }))

/** The pictures of the mall's home and of the cards on its pages. */
export const mallPictures: Record<string, string> = {
  ...named(
    'mall/category-',
    entries.map(([name, colours], index) => [String(index + 1).padStart(2, '0'), entry(name, colours)]),
  ),
  ...named(
    'mall/promo/',
    Object.entries(promoted).map(([name, what]) => [name, drawing(200, 200, cut(what))]),
  ),
  'mall/wenchuang-zhoubian': entry('花帽', straw),
  'mall/lightning': glyph('bolt', '#fff', { fill: '#fff' }),
  'mall/notification': glyph('bell', orange[1]),
  'mall/notice': glyph('bell', orange[1]),
  'add-cart': glyph('cart', orange[1]),
  add: drawing(48, 48, box(2, 2, 44, 44, '#ffe9e2', 22) + sign('plus', orange[1], 28, 10, 10, { weight: 2.6 })),
  add2: onDisc('plus'),
  add3: onDisc('cart'),
}
