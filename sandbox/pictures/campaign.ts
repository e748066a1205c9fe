/*
 * Builds the pictures of the campaigns once, when the module is loaded, and offers them under
 * fixed names. `ticket`, `button` and `benefitCard` hold what several pictures or parts share, and
 * `at` places a ticket in other sizes. Nothing here depends on chance or on a request.
 */
import {
  amber,
  at,
  box,
  type Colours,
  disc,
  downwards,
  drawing,
  green,
  label,
  orange,
  shaded,
  shape,
  sign,
  times,
} from './drawing'
import type { Glyph } from './glyphs'

/**
 * The radius of 44 is half the height, which makes the ends round, and the text is centred at half
 * the width. At x 40 and 316 in a picture 600 wide, two buttons leave margins of 40 and a gap of
 * 32.
 */
const button = (text: string, x: number, fill: string, colour: string) =>
  box(x, 592, 244, 88, fill, 44) + label(text, x + 122, 648, 32, colour)

/** A coupon with its two notches, 260 × 130. */
const ticket = (glyph: Glyph, colours: Colours) =>
  shape(
    'M16 0h228a16 16 0 0 1 16 16v33a16 16 0 0 0 0 32v33a16 16 0 0 1-16 16H16a16 16 0 0 1-16-16V81a16 16 0 0 0 0-32V16A16 16 0 0 1 16 0Z',
    '#fff',
  ) +
  shaded(colours, fill => box(20, 20, 90, 90, fill, 22)) +
  sign(glyph, '#fff', 54, 38, 38) +
  box(130, 40, 100, 18, '#ffd9c8', 9) +
  box(130, 72, 64, 18, '#ffe9e1', 9)

/**
 * The remainders strew the dots without chance: the one with index 4 lies at 112, 488 with radius
 * 8. Each ticket is turned by a group around it, about a point near the ticket's middle.
 */
const campaignScene =
  shaded(['#ff6a3a', '#ffe9dc'], fill => box(0, 0, 750, 990, fill), downwards) +
  disc(650, 150, 210, '#fff', 'opacity=".1"') +
  disc(70, 420, 160, '#fff', 'opacity=".12"') +
  times(9, index => disc(60 + ((index * 173) % 640), 320 + ((index * 97) % 220), 5 + (index % 3) * 3, '#ffe2a8')) +
  label('边吃边充 双重好礼', 375, 216, 68, '#fff', 'letter-spacing="2"') +
  label('在途憩消费，到国网充电更省', 375, 280, 32, '#fff') +
  `<g transform="rotate(-9 220 420)">${at(90, 350, 1, ticket('bowl', amber))}</g>` +
  `<g transform="rotate(8 520 420)">${at(400, 350, 1, ticket('charger', green))}</g>`

/**
 * The glyph, 84 large at 528, 78, has its middle at 570, 120, like the disc behind it.
 */
const benefitCard = (glyph: Glyph, colours: Colours) =>
  drawing(
    686,
    240,
    box(0, 0, 686, 240, '#fff') +
      shaded(colours, fill => disc(590, 120, 150, fill, 'opacity=".14"') + disc(570, 120, 76, fill)) +
      sign(glyph, '#fff', 84, 528, 78),
  )

/** What campaigns show, and the form that members complete for gifts. */
export const campaignPictures = {
  interactionBg: drawing(750, 990, campaignScene),
  interactionWelfare1: benefitCard('ticket', orange),
  interactionWelfare2: benefitCard('charger', green),
  coupon_center_bg: drawing(
    702,
    160,
    shaded(orange, fill => box(0, 0, 702, 160, fill), 'x2="1"') +
      disc(600, 40, 150, '#fff', 'opacity=".14"') +
      label('领券中心', 40, 76, 44, '#fff', 'style="text-anchor:start"') +
      label('更多好券，天天可领', 40, 120, 26, '#fff', 'style="text-anchor:start"') +
      at(460, 34, 0.72, ticket('ticket', orange)),
  ),
  'member/information_modal': drawing(400, 96, label('恭喜获得', 200, 68, 56, '#ff5034', 'letter-spacing="6"')),
  'member/information_close': drawing(
    600,
    720,
    box(0, 0, 600, 720, '#fff', 40) +
      shaded(['#ffe9e1', '#ffd0bd'], fill => box(180, 72, 240, 240, fill, 120)) +
      sign('gift', orange[1], 136, 232, 124, { weight: 1.5 }) +
      label('礼品还没有领取', 300, 404, 44, '#1f2329') +
      label('完善信息后即可获得，确定离开吗？', 300, 470, 28, '#666c75') +
      button('残忍离开', 40, '#f5f6f8', '#505761') +
      button('继续填写', 316, orange[1], '#fff'),
  ),
}
