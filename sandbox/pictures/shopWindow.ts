import { dice } from '../network/dice'
import {
  amber,
  at,
  blue,
  box,
  type Colours,
  disc,
  drawing,
  green,
  label,
  orange,
  shaded,
  shape,
  sign,
  teal,
} from './drawing'
import { thing } from './goods'
import { country } from './scenery'

const [LEFT, MIDDLE] = ['style="text-anchor:start"', '']

const segmenter = new Intl.Segmenter('zh', { granularity: 'word' })

/** Splits a text into lines at its commas, and long parts between words into several lines of about the same length. */
const lines = (text: string, longest: number) =>
  text.split('，').flatMap(part => {
    const count = Math.ceil(part.length / longest)
    const breaks = [...segmenter.segment(part)].map(({ index }) => index)
    const begins = Array.from({ length: count }, (_, line) => {
      const even = (line * part.length) / count
      return breaks.reduce((best, index) => (Math.abs(index - even) < Math.abs(best - even) ? index : best))
    })
    return begins.map((begin, line) => part.slice(begin, begins[line + 1])).filter(Boolean)
  })

const parts = (name: string) => name.split('~') as [string, string, ...string[]]

/** What a shop praises in a product: "thing~words". */
export function praise(name: string) {
  const [what, words] = parts(name)
  const draw = dice(name)
  const colours = draw.pick([orange, amber, green, teal, blue])
  const rows = lines(words, 9).slice(0, 2)
  return drawing(
    400,
    400,
    shaded(colours, fill => box(0, 0, 400, 400, fill)) +
      disc(200, 430, 250, '#ffffff', 'opacity=".9"') +
      at(78, 134, 0.62, thing(what, draw)) +
      rows.map((row, index) => label(row, 200, 70 + index * 44 - (rows.length - 1) * 12, 36, '#fff', MIDDLE)).join(''),
  )
}

function outdoors(name: string) {
  const [what, place] = parts(name)
  return (
    at(-260, 0, 1.25, country(place, dice(`country ${place}`), false)) +
    shaded(['#c98a55', '#96602f'], fill => box(0, 306, 400, 94, fill), 'x2="0" y2="1"') +
    shape('M0 306h400v10H0Z', '#e0a873') +
    at(92, 122, 0.62, thing(what, dice(name)))
  )
}

/** A product as a buyer has photographed it: "thing~place". */
export const snapshot = (name: string) => drawing(400, 400, outdoors(name))

/** A product where it comes from or where one needs it: "thing~place". */
export function origin(name: string) {
  const [, place] = parts(name)
  return drawing(
    400,
    400,
    outdoors(name) +
      box(20, 339, 56 + place.length * 22, 42, '#ffffffdd', 21) +
      sign('pin', '#e2392d', 26, 30, 347) +
      label(place, 62, 368, 21, '#39424f', LEFT),
  )
}

/** An advertisement for several things: "title~words~thing~thing…". */
export function offer(name: string) {
  const [title, words, ...things] = parts(name)
  const draw = dice(name)
  const colours = draw.pick<Colours>([orange, amber, green, teal, blue])
  // Beside the things, a long title takes up to three lines, and smaller letters where these don't do.
  const room = 570 - things.length * 106
  const rows = lines(title, Math.max(Math.floor(room / 50), Math.ceil(title.length / 3)))
  const size = Math.min(54, room / Math.max(...rows.map(row => row.length)))
  const first = 134 - (rows.length - 1) * size * 0.6
  return drawing(
    750,
    290,
    shaded(colours, fill => box(0, 0, 750, 290, fill)) +
      disc(560, 195, 220, '#fff', 'opacity=".22"') +
      disc(60, 330, 120, '#fff', 'opacity=".12"') +
      things
        .map((what, index) => at(640 - (things.length - index) * 106, 62 + (index % 2) * 32, 0.46, thing(what, draw)))
        .join('') +
      rows.map((row, index) => label(row, 64, first + index * size * 1.2, size, '#fff', LEFT)).join('') +
      label(words, 66, 184 + (rows.length - 1) * size * 0.6, 26, '#fff', LEFT),
  )
}

/** A wide picture of the country with a heading, as descriptions begin: "title~words~place". */
export function story(name: string) {
  const [title, words, place = title] = parts(name)
  return drawing(
    750,
    420,
    at(0, 0, 1.4, country(place, dice(`country ${place}`), false)) +
      shaded(['#00000000', '#00000099'], fill => box(0, 160, 750, 260, fill), 'x2="0" y2="1"') +
      label(title, 375, 320, 56, '#fff', MIDDLE) +
      label(words, 375, 372, 28, '#fff', MIDDLE),
  )
}
