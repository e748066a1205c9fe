/*
 * Paints the country behind the service areas, from sky to ground, as an SVG fragment. `country`
 * chooses a land by the words in a place's name, or by dice if none fits, then lays sky, sun and
 * the land's `view` over each other, with a dark veil, stars and moon at night. One `draw` is
 * handed through all the helpers, so the order of calls decides which number each gets: adding,
 * dropping or moving a draw changes what comes after it.
 */
import type { Dice } from '../network/dice'
import { at, box, type Colours, disc, downwards, line, shaded, shape, times } from './drawing'

/** A snow mountain, lit from the left; its top is at x, y. */
export function peak(x: number, y: number, width: number, height: number, [lit, dark]: Colours) {
  // With width 420 and height 230 at 100, 96 the foot runs from −118.4 to 301.6 at y 326, and the
  // snow reaches 69 down.
  const [left, right, foot, cap] = [x - width * 0.52, x + width * 0.48, y + height, height * 0.3]
  // The snow's zigzag has to end on the slopes. Its right end, 0.144 of the width, is 0.3 × 0.48;
  // its steps to the left add up to 0.3, which leads to −0.156, or 0.3 × −0.52, and their rises
  // and falls cancel out.
  return (
    shape(`M${left} ${foot}L${x} ${y}L${right} ${foot}Z`, lit) +
    shape(
      `M${x} ${y}L${right} ${foot}H${x - width * 0.06}l${width * 0.07} ${-height * 0.4} ${-width * 0.05} ${-height * 0.2}Z`,
      dark,
    ) +
    shape(
      `M${x} ${y}l${width * 0.144} ${cap} ${-width * 0.06} ${-cap * 0.22} ${-width * 0.05} ${cap * 0.42} ${-width * 0.05} ${-cap * 0.34} ${-width * 0.06} ${cap * 0.3} ${-width * 0.08} ${-cap * 0.16}Z`,
      '#fff',
    )
  )
}

export const cloud = (x: number, y: number, size: number) =>
  at(x, y, size, shape('M0 30a18 18 0 0 1 10-33 30 30 0 0 1 56-5 21 21 0 0 1 18 38Z', '#fff', 'opacity="0.7"'))

/**
 * `x` and `y` mark the foot, and the crown rises 58 above it at size 1.
 */
export const pine = (x: number, y: number, size: number, colour = '#3f8f63') =>
  at(x, y, size, box(-2, -6, 4, 10, '#7b5a41') + shape('M0-58 13-32H7L18-14H9L22 0H-22L-9-14H-18L-7-32H-13Z', colour))

/**
 * `size` is half the crown's height: 40 at y 300 gives a crown from 212 to 292.
 */
const poplar = (x: number, y: number, size: number, colour: string) =>
  box(x - 2, y - 8, 4, 10, '#7a5c43') +
  `<ellipse cx="${x}" cy="${y - 8 - size}" rx="${size * 0.34}" ry="${size}" fill="${colour}"/>`

/** Rolling ground from edge to edge, between `y` and `height` above it. */
function hills(draw: Dice, y: number, height: number, colour: string, bends = 5) {
  // The points run from −60 to 810, past both edges of the 750 field, so no end of the ground
  // shows. Five bends make six points, 174 apart, and take six draws.
  const points = Array.from({ length: bends + 1 }, (_, bend) => ({
    x: -60 + (bend * 870) / bends,
    y: y - draw.between(0, height),
  }))
  // After `slice(1)`, `points[bend]` is the point before. The control point lies halfway across at
  // the new height, which makes the curve level at its points and joins the pieces smoothly: from
  // −60, 280 to 114, 260 it is `S27 260 114 260`.
  const curves = points
    .slice(1)
    .map((point, bend) => `S${(points[bend]!.x + point.x) / 2} ${point.y} ${point.x} ${point.y}`)
  return shape(`M-60 ${points[0]!.y}${curves.join('')}V520H-60Z`, colour)
}

/**
 * Takes two draws per thing, x and then y, before `thing` makes any of its own.
 */
const strewn = (draw: Dice, count: number, from: number, to: number, thing: (x: number, y: number) => string) =>
  times(count, () => thing(draw.between(0, 750), draw.between(from, to)))

/**
 * Takes the colour first and returns a painter that fits `strewn`; the blades meet the ground at
 * `y`.
 */
const tuft = (colour: string) => (x: number, y: number) => line(`M${x - 7} ${y - 7}l5 7 2-11 3 11 6-8`, colour, 2.4)

/** A wind turbine, `size` high. */
const turbine = (draw: Dice, x: number, y: number, size: number) => {
  const blade = `M0 0c${size * 0.05}-${size * 0.1} ${size * 0.03}-${size * 0.36} 0-${size * 0.46}c-${size * 0.03} ${size * 0.1}-${size * 0.03} ${size * 0.36} 0 ${size * 0.46}Z`
  // Drawn once for all three blades, which stand 120 degrees apart, so a turn of 120 would look
  // like 0.
  const turn = draw.between(0, 119)
  // The mast's foot is at `y` and its hub `size` above; a blade adds up to 0.46 of `size` to that.
  return (
    shape(`M${x - size * 0.014} ${y - size}h${size * 0.028}l${size * 0.014} ${size}h-${size * 0.056}Z`, '#f7f9fb') +
    `<g transform="translate(${x} ${y - size})">${times(3, index => `<g transform="rotate(${turn + index * 120})">${shape(blade, '#fff')}</g>`)}</g>`
  )
}

const camel = (x: number, y: number) =>
  at(
    x,
    y,
    0.5,
    shape(
      'M0 0l3-26c-8-2-10-10-6-16 4-8 10-12 14-2 4-12 14-12 18-1l6 5 6-16c1-5 6-8 12-6l6 4-1 4-8 1c-4 14-6 26-16 28l2 25h-5l-4-22H14L8 0Z',
      '#8a5530',
    ),
  )

/** A fold of a bare hillside, lit from the left. */
const fold = (x: number, y: number, [lit, dark]: Colours) =>
  shape(`M${x} ${y}c-12 44-40 60-52 ${316 - y}h56Z`, lit) + shape(`M${x} ${y}c8 50 30 70 40 ${316 - y}h-44Z`, dark)

interface Land {
  sky: Colours
  /** What stands before the sky, down to the ground at y 300. */
  view: (draw: Dice) => string
}

const blueSky: Colours = ['#6fb2ee', '#e6f4ff']

/**
 * The keys are the names used in `known`. They are also the list from which `country` picks for an
 * unknown place, so a new land can change the country of such places. Within a view the parts run
 * from far to near.
 */
const lands: Record<string, Land> = {
  snow: {
    sky: blueSky,
    // The feet of the peaks lie at 318 to 326, behind the hills, whose top stays between 254 and
    // 288.
    view: draw =>
      peak(draw.between(90, 200), 96, 420, 230, ['#a9c6e6', '#86a8d0']) +
      peak(draw.between(360, 440), 128, 360, 190, ['#b7d0ec', '#93b3d8']) +
      peak(draw.between(590, 700), 70, 460, 250, ['#9fc0e4', '#7e9fca']) +
      hills(draw, 288, 34, '#8dbf86') +
      times(13, index => pine(20 + index * 60 + draw.between(-14, 14), 306, draw.between(7, 12) / 10, '#3f8a5f')),
  },
  flames: {
    sky: ['#ffcf8f', '#fff2dc'],
    // The far row of folds is paler and starts higher than the near one. Both end at y 316, and
    // the sand in front covers their feet.
    view: draw =>
      times(12, index => fold(index * 70 + draw.between(-12, 12), draw.between(126, 180), ['#eda273', '#dd8458'])) +
      times(14, index => fold(index * 60 + draw.between(-14, 14), draw.between(176, 236), ['#dc6a40', '#b94a2c'])) +
      hills(draw, 308, 6, '#ecc08a') +
      strewn(draw, 10, 306, 330, tuft('#9a8a4a')),
  },
  dunes: {
    sky: ['#7cc4d6', '#fdeccb'],
    // Lit and dark faces share their crests at 268, 172 and 606, 208, so those points must move
    // together. The camels climb, each 34 further right and 17 higher than the last.
    view: draw =>
      hills(draw, 226, 60, '#eec88c', 3) +
      shape('M-20 320C120 180 210 168 268 172c-20 40 30 110 120 150Z', '#f5d79c') +
      shape('M268 172c70 10 150 60 330 150H388c-90-40-140-110-120-150Z', '#d59f5c') +
      shape('M380 330c90-90 170-120 226-122-10 40 20 80 90 122Z', '#f7dca6') +
      shape('M606 208c60 6 110 50 190 122H696c-70-42-100-82-90-122Z', '#d8a462') +
      times(4, index => camel(96 + index * 34, 246 - index * 17)),
  },
  lake: {
    sky: ['#8cc8f2', '#f3faff'],
    // The peaks end at y 270, but the water starts at 236 and hides their feet.
    view: draw =>
      cloud(draw.between(60, 200), 80, 1.2) +
      peak(draw.between(120, 220), 120, 460, 150, ['#b4cbe0', '#9ab6d2']) +
      peak(draw.between(500, 620), 104, 520, 166, ['#a9c4dc', '#8fafcd']) +
      shaded(['#3fb7c4', '#8fe0dd'], fill => box(0, 236, 750, 74, fill), downwards) +
      times(9, () =>
        line(
          `M${draw.between(0, 700)} ${draw.between(246, 290)}h${draw.between(24, 80)}`,
          '#d9f7f4',
          3,
          'opacity=".7"',
        ),
      ) +
      hills(draw, 308, 12, '#9fca7f') +
      strewn(draw, 26, 306, 332, (x, y) => disc(x, y, 3, draw.pick(['#ff8f5f', '#fff', '#ffd34f', '#c78be0']))),
  },
  wind: {
    sky: ['#5d9fe0', '#dff0fb'],
    // Small turbines of 96 stand behind large ones of 170 to 220, which gives depth.
    view: draw =>
      cloud(40, 90, 1.6) +
      cloud(470, 60, 2) +
      hills(draw, 262, 56, '#a3b6cc', 6) +
      hills(draw, 292, 22, '#c6bf9f') +
      times(5, index => turbine(draw, 40 + index * 160 + draw.between(-20, 20), 300, 96)) +
      times(4, index => turbine(draw, 92 + index * 196, 318, draw.between(170, 220))) +
      strewn(draw, 12, 308, 334, tuft('#8f9a5c')),
  },
  poplars: {
    sky: ['#4f9be0', '#eaf5fb'],
    view: draw =>
      hills(draw, 270, 34, '#c9b98c') +
      times(16, index => {
        // A step of 50 spreads the sixteen trees from 0 to 750, give or take 16.
        const [x, size] = [index * 50 + draw.between(-16, 16), draw.between(30, 52)]
        const [light, deep] = draw.pick([
          ['#ffcf4a', '#f0a52c'],
          ['#ffdf7a', '#eeb93c'],
          ['#f7a83a', '#dd8426'],
        ])
        // Three discs make the crown, sized by the tree: 40 gives radii of 24.8, 26.4 and 28.8.
        return (
          line(`M${x} 312q-4-24 3-48M${x} 290l-12-16`, '#7d5a3c', 6) +
          disc(x - size * 0.5, 256, size * 0.62, deep) +
          disc(x + size * 0.5, 254, size * 0.66, light) +
          disc(x, 238, size * 0.72, light)
        )
      }) +
      shape('M0 318c180-18 300 10 460-4s220-10 290-2v16H0Z', '#7fbcd8'),
  },
  oasis: {
    sky: ['#8ecdf0', '#fff3da'],
    // The vine rows fan out towards the viewer: their upper ends are 26 apart and their lower ends
    // 96, with the eighth row upright at 375.
    view: draw =>
      hills(draw, 232, 40, '#dcb58a') +
      hills(draw, 262, 26, '#e6c79a') +
      times(12, index =>
        poplar(
          24 + index * 66 + draw.between(-12, 12),
          300,
          draw.between(34, 52),
          draw.pick(['#4f9450', '#6aa957', '#3f8450']),
        ),
      ) +
      times(2, index =>
        at(
          150 + index * 400,
          304,
          1,
          box(-46, -54, 92, 54, '#d9a873') +
            times(5, row => line(`M-38 ${-44 + row * 9}h76`, '#a87345', 4, 'stroke-dasharray="4 6"')),
        ),
      ) +
      times(15, index => line(`M${375 + (index - 7) * 26} 304L${375 + (index - 7) * 96} 396`, '#5f9a47', 12)),
  },
  steppe: {
    sky: ['#79b8ee', '#f2f9ff'],
    view: draw =>
      cloud(draw.between(40, 160), 70, 1.7) +
      cloud(draw.between(420, 560), 100, 1.3) +
      hills(draw, 224, 50, '#a7cfa8', 3) +
      hills(draw, 258, 50, '#8cc47e', 4) +
      hills(draw, 296, 30, '#a4d583', 3) +
      strewn(
        draw,
        18,
        262,
        298,
        (x, y) => `<ellipse cx="${x}" cy="${y}" rx="7" ry="5" fill="#fff"/>${disc(x + 7, y - 2, 2.6, '#5b5148')}`,
      ),
  },
}

/** What the names of places tell about the country around them. */
const known: [RegExp, string][] = [
  [/火焰|连木|鄯善|干沟|红/, 'flames'],
  [/海子|沙漠|塔克|库米什|骆驼/, 'dunes'],
  [/胡杨|榆树|普惠|阳霞/, 'poplars'],
  [/湖|博斯|乌什/, 'lake'],
  [/小草|达坂|柴窝|烟墩|风|墩/, 'wind'],
  [/果子|松|峡|查汗|五台/, 'snow'],
  [/永丰|台$|堡$/, 'steppe'],
  [/三坪|乐土|沙湾|二堡|葡萄/, 'oasis'],
]

/** The country around a place, down to the ground at y 300, by day or by night. */
export function country(place: string, draw: Dice, night: boolean) {
  // The first fitting row wins, so a name with both 湖 and 小草 gives `lake`. Dice are used here just
  // for a name that fits none.
  const { sky, view } = lands[known.find(([words]) => words.test(place))?.[1] ?? draw.pick(Object.keys(lands))]!
  const [x, y] = [draw.between(70, 680), draw.between(60, 110)]
  const day = shaded(sky, fill => box(0, 0, 750, 330, fill), downwards) + disc(x, y, 66, '#fff', 'opacity=".25"')
  // The sun goes behind the view, so a mountain can hide it.
  if (!night) return day + disc(x, y, 36, '#fffbe8') + view(draw)
  // The stars take 120 draws before the `view(draw)` below runs, so the same dice give the same
  // land, sky and place of sun or moon by night as by day, but other details in the view.
  const stars = times(40, () => disc(draw.between(0, 750), draw.between(0, 190), draw.between(6, 16) / 10, '#fff'))
  const dark = shaded(['#1d2358', '#7a4a86'], fill => shape('M0 0h750v500H0Z', fill, 'opacity=".74"'), downwards)
  // The veil darkens sky and land together; stars and moon come after it and stay bright.
  return day + view(draw) + dark + stars + disc(x, y, 24, '#fff3d0')
}
