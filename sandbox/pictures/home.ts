/*
 * Composes the pictures of the home tab and the food page as strings of SVG markup, all of them
 * once, when the module loads. Small helpers return fragments in local coordinates, and the
 * picture constants join those fragments with plain string addition. The order of the additions is
 * the painting order, so a later piece covers an earlier one. Nothing here depends on chance or on
 * a name; the table at the end ties the finished strings to the names they are asked for by.
 */
import { at, blue, box, type Colours, disc, downwards, drawing, line, orange, shaded, shape, sign } from './drawing'
import type { Glyph } from './glyphs'
import { cloud, peak, pine } from './scenery'

/**
 * Both the text and the extra attributes go into the markup as they are, so they must already be
 * valid there. The extra part must not repeat an attribute that is set here, such as fill, because
 * XML forbids the same attribute twice. The y value is the baseline of the letters, not their top.
 */
const words = (text: string, x: number, y: number, size: number, more = '') =>
  `<text x="${x}" y="${y}" font-size="${size}" fill="#fff" font-family="system-ui, 'Noto Sans SC', 'PingFang SC', sans-serif" ${more}>${text}</text>`

/**
 * The body runs from 4 to 96 across and down to 64, while the tyres run from 56 to 75. Painted
 * before the body, they show just their lowest 11 units. The luggage reaches up to -19, so the car
 * needs free room above the point where it is placed.
 */
const car = (x: number, y: number, size: number) =>
  at(
    x,
    y,
    size,
    '<ellipse cx="50" cy="73" rx="56" ry="7" fill="#0003"/>' +
      box(10, 56, 17, 19, '#2c2f36', 5) +
      box(73, 56, 17, 19, '#2c2f36', 5) +
      shaded(orange, fill =>
        shape(
          'M4 36c0-5 4-7 8-8l10-20c2-4 4-6 8-6h40c4 0 6 2 8 6l10 20c4 1 8 3 8 8v22a6 6 0 0 1-6 6H10a6 6 0 0 1-6-6Z',
          fill,
        ),
      ) +
      shape('M30 10h40l8 18H22Z', '#dff1ff') +
      box(10, 38, 17, 8, '#ffd7c9', 3) +
      box(73, 38, 17, 8, '#ffd7c9', 3) +
      box(36, 48, 28, 9, '#fff', 3) +
      box(26, -8, 48, 9, '#7a4b35', 4) +
      box(32, -19, 17, 12, '#f6c453', 3) +
      box(51, -16, 16, 9, '#5ccfd0', 3),
  )

/** The top of the home tab; its lower part lies behind the first card. */
const hero = drawing(
  750,
  560,
  shaded(['#2f86e0', '#bfe2ff'], fill => box(0, 0, 750, 420, fill), downwards) +
    disc(610, 150, 120, '#fff', 'opacity="0.14"') +
    disc(610, 150, 76, '#fff', 'opacity="0.2"') +
    disc(610, 150, 42, '#fff6d8') +
    cloud(416, 138, 0.9) +
    cloud(20, 134, 0.7) +
    shape('M0 360V322l70-26 60 18 84-34 70 30 66-44 90 94Z', '#a3c7ec', 'opacity="0.8"') +
    peak(560, 176, 430, 240, ['#9cc0e6', '#7ea6d2']) +
    peak(716, 222, 330, 190, ['#b3d0ee', '#94b7dc']) +
    shape('M0 344c120-30 260-30 390-12s250 10 360-18v246H0Z', '#8fcf9a') +
    shape('M0 374c160-26 300-6 420 0s230-22 330-30v216H0Z', '#6dbb84') +
    shape('M560 326c10 4 4 12-14 20-70 30-210 70-270 214h330c10-100 20-170-10-210-8-10-16-18-36-24Z', '#5d6674') +
    line('M556 352c-20 14-40 22-62 40M470 414c-14 14-26 28-36 46M420 484l-14 30', '#fff', 6) +
    [640, 676, 712, 742].map((x, index) => pine(x, 346 + (index % 2) * 12, 0.9 + (index % 3) * 0.2)).join('') +
    [24, 66, 118].map((x, index) => pine(x, 372 - (index % 2) * 8, 0.8 + index * 0.12, '#4fa274')).join('') +
    car(512, 290, 0.66) +
    words(
      '温暖每一段出行路',
      32,
      254,
      52,
      'font-weight="700" letter-spacing="2" stroke="#1d5fa8" stroke-opacity=".18" stroke-width="6" paint-order="stroke"',
    ) +
    words(
      '逛服务区 · 尝美食 · 带好物回家',
      34,
      302,
      25,
      'letter-spacing="1" stroke="#1d5fa8" stroke-opacity=".2" stroke-width="4" paint-order="stroke"',
    ),
)

/**
 * The handle ends at y 34 and the body starts at y 30, so the handle has to come first for its
 * ends to be hidden. The sign is centred on a body 110 wide: 29 + 52 / 2 = 55.
 */
const bag = (colours: Colours, glyph: Glyph) =>
  line('M34 34c0-34 42-34 42 0', '#fff', 6) +
  shaded(colours, fill => shape('M8 30h94l8 100a10 10 0 0 1-10 11H10A10 10 0 0 1 0 130Z', fill), downwards) +
  sign(glyph, '#fff', 52, 29, 58)

/**
 * The middle bag is nearly white, so its white strokes are recoloured by replacing the exact text
 * of the stroke attribute; if the drawing helpers wrote that attribute in another way, nothing
 * would be replaced. The three bags differ in size but stand on about the same ground: 96 + 141 ×
 * 0.78 is 206, and the other two come to about 204.
 */
const mall = drawing(
  702,
  236,
  shaded(['#ff9a62', '#ff5034'], fill => box(0, 0, 702, 236, fill), 'x2="1"') +
    disc(560, 250, 190, '#fff', 'opacity="0.12"') +
    disc(600, 30, 110, '#fff', 'opacity="0.1"') +
    disc(360, 250, 70, '#fff', 'opacity="0.08"') +
    '<ellipse cx="540" cy="206" rx="150" ry="13" fill="#b32d14" opacity=".25"/>' +
    at(408, 96, 0.78, bag(['#ffd98a', '#ffb340'], 'heart')) +
    at(488, 54, 1.06, bag(['#ffffff', '#ffe3d7'], 'gift').replaceAll('stroke="#fff"', 'stroke="#ff6b45"')) +
    at(606, 108, 0.68, bag(['#7fd8c8', '#2fae9b'], 'star')) +
    sign('sparkle', '#fff', 26, 446, 40, { fill: '#fff' }) +
    sign('sparkle', '#fff', 18, 630, 66, { fill: '#fff' }),
)

/**
 * The highlight scales with the radius, but the stem keeps one size. With centre 34, 36 and radius
 * 22, the highlight lies near 26.5, 28.1 and the stem starts at the top edge, 34, 14.
 */
const fruit = (x: number, y: number, radius: number, [light, deep]: Colours) =>
  shaded([light, deep], fill => disc(x, y, radius, fill)) +
  disc(x - radius * 0.34, y - radius * 0.36, radius * 0.18, '#fff', 'opacity="0.6"') +
  line(`M${x} ${y - radius}c0-8 3-12 8-15`, '#7a5a38', 4)

/**
 * The crop rows fan out from the lower left: row 0 runs from x -40 to 330 and row 4 from x 80 to
 * 490. In the basket, the fruit comes before the wickerwork, whose rim at y 48 hides the fruit's
 * lower edge.
 */
const farm = drawing(
  702,
  280,
  shaded(['#ffe2a8', '#fff6df'], fill => box(0, 0, 702, 280, fill), downwards) +
    disc(150, 66, 60, '#fff', 'opacity="0.4"') +
    disc(150, 66, 34, '#fff3c4') +
    peak(330, 18, 300, 120, ['#f3cfa4', '#e8bb8c']) +
    peak(520, 34, 260, 104, ['#f6d6ae', '#ebc295']) +
    shape('M0 118c160-40 330-26 702-6v168H0Z', '#b5d77f') +
    [0, 1, 2, 3, 4]
      .map(row =>
        line(
          `M${-40 + row * 30} ${280}C${120 + row * 60} ${200 - row * 4} ${260 + row * 70} 150 ${330 + row * 40} 116`,
          '#98c463',
          9,
        ),
      )
      .join('') +
    [470, 548, 640]
      .map(
        (x, index) =>
          box(x - 4, 108, 8, 34, '#8a6040') +
          disc(x, 88, 34 + (index % 2) * 6, '#6fae57') +
          disc(x - 12, 82, 6, '#ff6b45') +
          disc(x + 12, 94, 6, '#ff6b45') +
          disc(x + 6, 74, 5, '#ff6b45'),
      )
      .join('') +
    at(
      40,
      58,
      1,
      fruit(34, 36, 22, ['#ff9a86', '#e2453a']) +
        fruit(74, 28, 24, ['#ffd56b', '#f0a02e']) +
        fruit(112, 38, 21, ['#ff9a86', '#e2453a']) +
        shape('M0 48h146l-14 48a10 10 0 0 1-9 7H23a10 10 0 0 1-9-7Z', '#c98a4b') +
        line('M6 62h134M12 80h122', '#a96f38', 4),
    ),
)

/**
 * The toppings sit 32 from the centre of the dish and have radius 12, so they reach 44 and stay
 * inside its radius of 52. The button's text is written out because the helper for words fixes the
 * fill to white; its x of 106 is the middle of a button that runs from 40 to 172.
 */
const food = drawing(
  702,
  220,
  shaded(['#ffb25c', '#ff7a3d'], fill => box(0, 0, 702, 220, fill), 'x2="1"') +
    disc(600, 230, 190, '#fff', 'opacity="0.12"') +
    disc(30, 10, 90, '#fff', 'opacity="0.1"') +
    disc(560, 118, 86, '#fff') +
    disc(560, 118, 70, '#fff3e2') +
    disc(560, 118, 52, '#e2703a') +
    [0, 1, 2, 3, 4, 5]
      .map(index => disc(560 + Math.cos(index) * 32, 118 + Math.sin(index) * 32, 12, index % 2 ? '#ffd56b' : '#7fb95a'))
      .join('') +
    disc(560, 118, 14, '#ffe3a3') +
    disc(446, 158, 40, '#fff') +
    disc(446, 158, 29, '#ffd98a') +
    disc(662, 56, 36, '#fff') +
    disc(662, 56, 26, '#8fcf7a') +
    line('M486 44l44-24M480 34l44-24', '#8a4b25', 5) +
    words('桌餐预订', 40, 94, 48, 'font-weight="700" letter-spacing="2"') +
    words('提前点好，到站开席', 42, 134, 24) +
    box(40, 156, 132, 40, '#fff', 20) +
    `<text x="106" y="184" font-size="22" font-weight="600" fill="#ff6b2d" text-anchor="middle" font-family="system-ui, 'Noto Sans SC', sans-serif">去看看</text>`,
)

/**
 * The front of the bowl is painted last, over the lower part of the soup and its toppings. The
 * chopsticks come before the soup, so their lower ends seem to dip into it.
 */
const bowl = drawing(
  128,
  128,
  '<ellipse cx="64" cy="112" rx="42" ry="7" fill="#00000014"/>' +
    line('M48 34c-8-10 6-14 0-24M66 30c-8-10 6-14 0-24M84 34c-8-10 6-14 0-24', '#ffc9b5', 5) +
    line('M92 52 118 22M100 56l24-26', '#b07a4c', 5) +
    '<ellipse cx="64" cy="58" rx="50" ry="15" fill="#ffe3a3"/>' +
    disc(46, 56, 9, '#e2503a') +
    disc(66, 60, 10, '#fff') +
    disc(66, 60, 5, '#ffb340') +
    disc(86, 55, 8, '#6fae57') +
    shaded(orange, fill => shape('M12 58c8 10 96 10 104 0 2 28-14 44-30 50H42C26 102 10 86 12 58Z', fill), downwards),
)

/**
 * Both signs are centred on their discs by hand: 47 + 34 / 2 = 64 for the wrench and 95 + 18 / 2 =
 * 104 for the bolt. Move a disc and its sign together.
 */
const services = drawing(
  128,
  128,
  '<ellipse cx="64" cy="114" rx="42" ry="7" fill="#00000014"/>' +
    shaded(blue, fill => shape('M64 108C40 84 24 70 24 46a40 40 0 0 1 80 0c0 24-16 38-40 62Z', fill), downwards) +
    disc(64, 46, 27, '#fff') +
    sign('wrench', blue[1], 34, 47, 29, { weight: 2.2 }) +
    disc(104, 88, 15, '#ffb340') +
    sign('bolt', '#fff', 18, 95, 79, { weight: 2.4 }),
)

const underline = drawing(40, 12, line('M4 3c8 7 24 7 32 0', orange[1], 5))

/** The pictures of the home tab and the food page. */
export const homePictures: Record<string, string> = {
  home_banner_slogan: hero,
  home_banner_xingyue: mall,
  home_banner_jialan: farm,
  home_entry_food: bowl,
  home_entry_service: services,
  home_tab_icon: underline,
  'home/foodbanner': food,
}
