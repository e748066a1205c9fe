/*
 * Draws views of service areas and wide road headers as SVG markup, varied by a name. The two
 * exported functions make dice from the name, choose a set of colours, and lay out sky, mountains,
 * trees, buildings and vehicles from back to front. One dice object is handed from helper to
 * helper, and they take their values from it in turn, so keep the order of those calls if existing
 * views are to stay as they are. Helpers for things that stand on the ground mostly take the
 * ground line as y and build upwards from it.
 */
import { type Dice, dice } from '../network/dice'
import { box, type Colours, disc, downwards, drawing, line, shaded, shape, sign, times } from './drawing'
import type { Glyph } from './glyphs'

/**
 * One set of colours for a whole scene, so that sky, hills and trees suit each other. Of the two
 * ridges, just the far one uses the snow colour.
 */
interface Light {
  sky: Colours
  sun: string
  far: string
  near: string
  snow: string
  ground: Colours
  leaf: string
}

const lights: Light[] = [
  {
    sky: ['#8fc9ff', '#e9f6ff'],
    sun: '#fff7d6',
    far: '#a9c4dd',
    near: '#86a9c6',
    snow: '#ffffff',
    ground: ['#b9d48c', '#8fb868'],
    leaf: '#5d9450',
  },
  {
    sky: ['#ffb27d', '#ffe9cf'],
    sun: '#fff1c9',
    far: '#d9a79b',
    near: '#b98480',
    snow: '#fff3e6',
    ground: ['#dcbf7d', '#c09a58'],
    leaf: '#8a8a45',
  },
  {
    sky: ['#6fb3e8', '#f4e9d8'],
    sun: '#ffffff',
    far: '#b7b3c9',
    near: '#93a0b6',
    snow: '#fdfdff',
    ground: ['#e0cf9a', '#c7b277'],
    leaf: '#7c9a58',
  },
  {
    sky: ['#5f7fc4', '#f7c7b4'],
    sun: '#ffe0ba',
    far: '#8f8fc0',
    near: '#6f74a6',
    snow: '#f2e7f2',
    ground: ['#9fae86', '#76895f'],
    leaf: '#4b6a4a',
  },
]

/**
 * With base 292 and height 170, the peaks lie between y 122 and 207, and the valleys at about 238
 * and 258 in turn.
 */
function ridge(draw: Dice, base: number, height: number, colour: string, snow?: string) {
  // Peaks stand 190 apart and shift by at most 40, so neighbours keep at least 110 between them.
  // The valley 95 to the right of a peak thus comes before the next peak, and the outline does not
  // double back.
  const peaks = Array.from({ length: 5 }, (_, index) => ({
    x: index * 190 - 20 + draw.between(-40, 40),
    y: base - draw.between(height / 2, height),
  }))
  const outline = peaks
    .map(({ x, y }, index) => `L${x} ${y}L${x + 95} ${base - height * (index % 2 ? 0.2 : 0.32)}`)
    .join('')
  // The assertion on the colour holds because the caps are drawn only when a snow colour was
  // given.
  const caps = ({ x, y }: { x: number; y: number }) =>
    shape(
      `M${x} ${y}l26 ${height * 0.2} -12 ${-height * 0.04} -11 ${height * 0.1} -12 ${-height * 0.08} -14 ${height * 0.06}Z`,
      snow!,
    )
  // The outline starts at -60 and closes at 810, outside the width of 750, so its lower corners
  // stay out of sight.
  return shape(`M-60 ${base}${outline}L810 ${base}Z`, colour) + (snow ? peaks.map(caps).join('') : '')
}

/**
 * The sky reaches 20 below the horizon and the near ridge 4 below it; the ground, painted last,
 * covers both, so no gap shows.
 */
function landscape(draw: Dice, light: Light, horizon: number) {
  const [sunX, sunY] = [draw.between(90, 660), draw.between(60, 130)]
  const cloud = (x: number, y: number, size: number) =>
    `<g transform="translate(${x} ${y}) scale(${size})" opacity=".75">${shape('M0 26a15 15 0 0 1 8-27 24 24 0 0 1 45-5 18 18 0 0 1 17 32Z', '#fff')}</g>`
  return (
    shaded(light.sky, fill => box(0, 0, 750, horizon + 20, fill), downwards) +
    disc(sunX, sunY, 70, light.sun, 'opacity=".35"') +
    disc(sunX, sunY, 38, light.sun) +
    cloud(draw.between(20, 250), draw.between(40, 110), 1.3) +
    cloud(draw.between(380, 620), draw.between(30, 90), 0.9) +
    ridge(draw, horizon, 170, light.far, light.snow) +
    ridge(draw, horizon + 4, 80, light.near) +
    shaded(light.ground, fill => box(0, horizon, 750, 520 - horizon, fill), downwards)
  )
}

/**
 * The crown's lowest point, y - 8, meets the top of the trunk whatever the size.
 */
const poplar = (x: number, y: number, size: number, colour: string) =>
  box(x - 2, y - 8, 4, 10, '#7a5c43') +
  `<ellipse cx="${x}" cy="${y - 8 - size}" rx="${size * 0.36}" ry="${size}" fill="${colour}"/>`

const vehicleColours = ['#ff5034', '#3379fc', '#f6f7f9', '#ffb340', '#4a4f5a', '#25b15d']

function car(draw: Dice, x: number, y: number, size = 1) {
  const colour = draw.pick(vehicleColours)
  return `<g transform="translate(${x} ${y}) scale(${size})">${
    '<ellipse cx="36" cy="27" rx="38" ry="4" fill="#0003"/>' +
    shape('M4 24c-3 0-4-10 2-12l12-2 8-9c1-1 2-1 4-1h16c2 0 3 0 5 2l8 9 7 2c5 1 5 11 2 11Z', colour) +
    shape('M22 10l7-7h8v7ZM40 3h6c2 0 3 1 4 2l5 5H40Z', '#33415a', 'opacity=".75"')
  }${disc(18, 24, 6.5, '#2c2f36')}${disc(56, 24, 6.5, '#2c2f36')}${disc(18, 24, 2.5, '#c9ccd3')}${disc(56, 24, 2.5, '#c9ccd3')}</g>`
}

/** A car that drives away. */
const carFromBehind = (draw: Dice, x: number, y: number, size: number) =>
  `<g transform="translate(${x} ${y}) scale(${size})">${
    '<ellipse cx="40" cy="62" rx="44" ry="5" fill="#0003"/>' +
    box(8, 48, 13, 15, '#2c2f36', 4) +
    box(59, 48, 13, 15, '#2c2f36', 4) +
    shape(
      'M4 30c0-4 3-6 6-7l8-17c1-3 3-4 6-4h32c3 0 5 1 6 4l8 17c3 1 6 3 6 7v20a5 5 0 0 1-5 5H9a5 5 0 0 1-5-5Z',
      draw.pick(vehicleColours),
    ) +
    shape('M24 8h32l6 15H18Z', '#33415a', 'opacity=".75"') +
    box(9, 32, 14, 7, '#ff3b30', 3) +
    box(57, 32, 14, 7, '#ff3b30', 3) +
    box(28, 42, 24, 8, '#f4f5f7', 2)
  }</g>`

/**
 * The stripe and the cab pick their colours separately, so they may differ.
 */
const lorry = (draw: Dice, x: number, y: number, size = 1) =>
  `<g transform="translate(${x} ${y}) scale(${size})">${
    '<ellipse cx="70" cy="53" rx="72" ry="5" fill="#0003"/>' +
    box(0, 0, 98, 44, '#f7f8fa', 4) +
    box(0, 16, 98, 8, draw.pick(vehicleColours)) +
    shape('M102 12h20c4 0 6 2 8 6l8 14v14h-36Z', draw.pick(vehicleColours)) +
    shape('M110 18h11l7 13h-18Z', '#33415a', 'opacity=".75"')
  }${[18, 36, 116].map(wheel => disc(wheel, 47, 8, '#2c2f36') + disc(wheel, 47, 3, '#c9ccd3')).join('')}</g>`

/** The motorway in front, with lanes that run past the place. */
const motorway = (draw: Dice, y: number) =>
  box(0, y, 750, 500 - y, '#6d727d') +
  box(0, y, 750, 5, '#f3f4f6') +
  times(8, index => box(index * 104 - 20, y + (500 - y) * 0.52, 58, 6, '#f3f4f6', 3)) +
  (draw.chance(0.5) ? lorry(draw, draw.between(40, 480), y - 18, 1.15) : car(draw, draw.between(60, 560), y + 8, 1.3))

/**
 * The sign takes 70% of the square, with 15% left on both sides.
 */
const mark = (x: number, y: number, size: number) =>
  box(x, y, size, size, '#ff5034', size * 0.26) +
  sign('cup', '#fff', size * 0.7, x + size * 0.15, y + size * 0.15, { weight: 2.2 })

function building(draw: Dice, x: number, y: number, width: number) {
  const roof = draw.pick(['#ff6b45', '#e9573a', '#3f6fb0', '#44506b', '#2f9e8a'])
  // A window is 26 wide with a gap of 8, and 20 stays free at both ends. A width of 220 gives 180
  // / 34, rounded down to 5. The door is painted later and covers windows in the middle.
  const windows = Math.floor((width - 40) / 34)
  const arched = draw.chance(0.5)
  return (
    box(x, y - 74, width, 74, '#fbf8f3') +
    box(x + width * 0.34, y - 106, width * 0.32, 106, '#ffffff') +
    (arched
      ? shape(
          `M${x - 16} ${y - 70}C${x + width * 0.3} ${y - 122} ${x + width * 0.7} ${y - 122} ${x + width + 16} ${y - 70}l-4 10H${x - 12}Z`,
          roof,
        )
      : box(x - 12, y - 84, width + 24, 13, roof, 4) + box(x + width * 0.31, y - 118, width * 0.38, 14, roof, 4)) +
    shaded(
      ['#ffe5ac', '#8fc3e6'],
      fill => times(windows, index => box(x + 20 + index * 34, y - 48, 26, 34, fill, 2)),
      downwards,
    ) +
    box(x + width / 2 - 26, y - 44, 52, 44, '#5b6b86', 3) +
    line(`M${x + width / 2} ${y - 44}v44`, '#dfe8f3', 2) +
    mark(x + width / 2 - 13, y - (arched ? 100 : 101), 26)
  )
}

/**
 * The cars come last so that they stand in front of the posts and pumps.
 */
const station = (draw: Dice, x: number, y: number, glyph: Glyph, colour: string) =>
  box(x, y - 110, 300, 22, colour, 5) +
  box(x, y - 92, 300, 5, '#fff') +
  box(x + 40, y - 88, 9, 88, '#dfe2e8') +
  box(x + 250, y - 88, 9, 88, '#dfe2e8') +
  times(
    3,
    index => box(x + 74 + index * 58, y - 52, 26, 52, '#fff', 5) + sign(glyph, colour, 20, x + 77 + index * 58, y - 47),
  ) +
  car(draw, x + 96, y - 18, 1.1) +
  car(draw, x + 206, y - 14, 1.1)

/** A service area under its mountains; the number at the end of its name turns the view. */
export function area(name: string) {
  // The digits at the end are cut off here but kept for the next dice, so numbered views of one
  // place share their light and differ in the rest.
  const light = dice(name.replace(/\d+$/, '')).pick(lights)
  const draw = dice(name)
  // A name ending in 3 gives view 0, one ending in 4 gives view 1, and a name without a number
  // counts as 1. The divisor must equal the number of places below.
  const view = Number(/\d+$/.exec(name)?.[0] ?? 1) % 3
  // The trees take their values before the landscape does, although they are painted after it.
  const trees = times(9, index =>
    poplar(20 + index * 88 + draw.between(-20, 20), 330, draw.between(24, 46), light.leaf),
  )
  // These are functions so that only the chosen place takes values from the dice; the choice
  // between the two stations works the same way.
  const places = [
    () =>
      shape('M300 292h34L700 500H-60Z', '#6d727d') +
      line('M318 296 306 340M300 366l-22 60M268 456l-16 44', '#f3f4f6', 6) +
      building(draw, 452, 350, 220) +
      carFromBehind(draw, 372, 352, 0.85) +
      carFromBehind(draw, 470, 418, 1.25) +
      lorry(draw, 24, 330, 0.8),
    () =>
      building(draw, draw.between(130, 230), 362, draw.between(320, 400)) +
      box(0, 362, 750, 20, '#cfc8b8') +
      motorway(draw, 392),
    () =>
      draw.pick([
        () => station(draw, 110, 372, 'bolt', '#25b15d'),
        () => station(draw, 110, 372, 'drop', '#ff5034'),
      ])() +
      building(draw, 470, 350, 230) +
      box(0, 372, 750, 20, '#cfc8b8') +
      motorway(draw, 404),
  ]
  return drawing(750, 500, landscape(draw, light, 292) + trees + places[view]!())
}

/** A wide road for the top of a page. */
export function panorama(name: string) {
  const draw = dice(name)
  const light = draw.pick(lights)
  // The scene is moved up by 120, so the picture shows its part from y 120 to 440. The horizon at
  // 292 lands at 172, and the lowest 60 of the road are cut off.
  return drawing(
    750,
    320,
    `<g transform="translate(0 -120)">${landscape(draw, light, 292)}${times(7, index => poplar(30 + index * 115, 330, draw.between(26, 44), light.leaf))}${building(draw, draw.between(380, 470), 356, 230)}${motorway(draw, 366)}</g>`,
  )
}
