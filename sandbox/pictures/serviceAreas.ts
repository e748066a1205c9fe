import { type Dice, dice } from '../network/dice'
import { buildingOf } from './buildings'
import { at, box, disc, drawing, line, shape, sign, times } from './drawing'
import { country } from './scenery'
import { car, carFromBehind, lorry, motorway } from './traffic'

const lamp = (x: number, y: number, night: boolean) =>
  line(`M${x} ${y}v-92q0-14 16-14`, '#8b93a1', 4) +
  (night ? disc(x + 20, y - 102, 22, '#ffe9a8', 'opacity=".35"') : '') +
  box(x + 12, y - 108, 20, 7, night ? '#ffe9a8' : '#f3f4f6', 3)

const bushes = (draw: Dice, y: number, colours = ['#6fa85b', '#88b968', '#5c9650']) =>
  times(13, index => disc(index * 62 + draw.between(-14, 14), y, draw.between(9, 17), draw.pick(colours)))

/** The pumps or chargers of a place, below their roof. */
function canopy(draw: Dice) {
  const [glyph, colour] = draw.pick([
    ['bolt', '#25b15d'],
    ['fuel', '#ff5034'],
    ['drop', '#3379fc'],
  ] as const)
  return (
    shape('M-40-176h400l-22 34H-18Z', colour) +
    box(-40, -184, 400, 12, '#fff', 4) +
    sign(glyph, '#fff', 26, 148, -172, { weight: 2.2 }) +
    [20, 290].map(x => box(x, -142, 12, 142, '#dfe2e8')).join('') +
    times(
      4,
      index =>
        box(58 + index * 56, -72, 34, 72, '#fff', 7) +
        box(63 + index * 56, -66, 24, 22, '#33415a', 3) +
        sign(glyph, colour, 22, 64 + index * 56, -36),
    ) +
    car(draw, -10, -14, 1.5) +
    car(draw, 196, -16, 1.6)
  )
}

/** A board above the road that tells what there is. */
const board =
  line('M96 372V196M96 210h30', '#8b93a1', 7) +
  box(112, 168, 190, 96, '#1f9a5f', 8) +
  box(117, 173, 180, 86, 'none', 5).replace('/>', ' stroke="#fff" stroke-width="3"/>') +
  (['fuel', 'bowl', 'bed'] as const)
    .map((glyph, index) => sign(glyph, '#fff', 46, 128 + index * 56, 192, { weight: 2 }))
    .join('')

/**
 * A service area in its country, named by its place, the letter of its side and a number that turns the view; the fourth
 * one is by night.
 */
export function area(name: string) {
  const [, side = name, place = '', number] = /^((.*?)[AB]?)(\d*)$/.exec(name) ?? []
  const view = Number(number) || 1
  const night = view === 4
  const draw = dice(name)
  const { overRoad, drawing: building } = buildingOf(dice(`form ${side}`), night)
  const lamps = lamp(64, 412, night) + lamp(662, 412, night)

  const front = () =>
    box(0, 366, 750, 46, night ? '#6b6688' : '#d6cfc1') +
    at(375, 374, 1, building) +
    lamps +
    (overRoad ? carFromBehind(draw, 392, 400, 1) : bushes(draw, 410) + motorway(draw, 412))
  const station = () =>
    at(600, 350, 0.62, building) + box(0, 348, 750, 86, '#d6cfc1') + at(66, 396, 1, canopy(draw)) + motorway(draw, 434)
  const approach = () =>
    at(overRoad ? 372 : 540, 330, 0.7, building) +
    shape('M352 306h40L820 500H-90Z', '#6d727d') +
    line('M372 310l-2 20M368 346l-4 34M360 404l-6 50M350 478l-4 22', '#f3f4f6', 7) +
    board +
    carFromBehind(draw, 388, 352, 0.9) +
    carFromBehind(draw, 470, 416, 1.3) +
    lorry(draw, 10, 396, 0.9)

  const views = [front, station, approach]
  return drawing(750, 500, country(place, dice(`country ${place}`), night) + views[(view - 1) % 3]!())
}

/** A wide road for the top of a page. Wheels keep off its lower edge, since some pages cut off a tenth there. */
export function panorama(name: string) {
  const draw = dice(name)
  const { drawing: building } = buildingOf(draw, false)
  const scene = country(name, draw, false) + at(520, 354, 0.9, building) + motorway(draw, 360)
  return drawing(750, 320, `<g transform="translate(0 -130)">${scene}</g>`)
}
