import { dice } from '../network/dice'
import { box, disc, drawing, line, shaded, shape, times } from './drawing'

export function people(name: string) {
  // The draws run in the order skin, hair, length, ground, clothes; one put in between would shift
  // what the later ones get.
  const draw = dice(`people ${name}`)
  const skin = draw.pick(['#ffd9bd', '#f6c7a2', '#eab68d'])
  const hair = draw.pick(['#3a2f2b', '#5a4033', '#2b2d33'])
  // Long hair is painted before the neck and head, so it shows at their sides.
  const long = draw.chance(0.45)
  return drawing(
    200,
    200,
    shaded(
      draw.pick([
        ['#ffd9c7', '#ffb598'],
        ['#cfe5ff', '#9cc4f7'],
        ['#d5f0dc', '#a4d8b4'],
        ['#e6dfff', '#c3b5f7'],
      ]),
      fill => box(0, 0, 200, 200, fill),
    ) +
      (long ? shape('M56 88a44 44 0 0 1 88 0v62H56Z', hair) : '') +
      shape('M24 200c4-42 32-58 76-58s72 16 76 58Z', draw.pick(['#ff6b45', '#3f86d8', '#fff', '#4a4f5a', '#2f9e8a'])) +
      box(86, 122, 28, 30, skin, 12) +
      disc(100, 94, 37, skin) +
      shape('M60 92c-2-34 18-48 42-48s42 16 38 48c-8-4-12-14-16-24-14 12-40 14-52 10-4 4-8 8-12 14Z', hair) +
      disc(87, 98, 3.6, '#3a2f2b') +
      disc(113, 98, 3.6, '#3a2f2b') +
      line('M90 112c6 6 14 6 20 0', '#c2685a', 3.4),
  )
}

export function licence(name: string) {
  // Both tests heed case. The back has six lines of text, 400, 340 and 280 wide in turn; the front
  // has five, at most 230 wide, which end at 262 and leave room for the photo at 330.
  const back = /back/.test(name)
  const colour = /steer/.test(name) ? '#3f86d8' : '#2f9e8a'
  return drawing(
    480,
    320,
    shaded(['#f3f8f6', '#dcebe6'], fill => box(0, 0, 480, 320, fill, 20)) +
      box(0, 0, 480, 56, colour) +
      box(150, 20, 180, 16, '#ffffffcc', 8) +
      times(back ? 6 : 5, index =>
        box(32, 84 + index * 36, back ? 400 - (index % 3) * 60 : 230 - (index % 2) * 50, 14, '#b9cbc5', 7),
      ) +
      (back
        ? ''
        : box(330, 92, 118, 150, '#fff', 8) +
          disc(389, 148, 28, '#b9cbc5') +
          shape('M346 242c2-36 20-48 43-48s41 12 43 48Z', '#b9cbc5')) +
      disc(400, 270, 26, 'none', 'stroke="#e0574a" stroke-width="5" opacity=".6"'),
  )
}
