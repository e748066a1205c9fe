/*
 * Picks a building and its colours with dice and returns the drawing as a string of SVG. Each
 * design in `buildings` is a function of the glass and the paint that joins smaller strings; later
 * ones cover earlier ones, so the order of the terms is part of the design. What stands above the
 * ground has a negative y. `buildingOf` recognises the design that spans the motorway by comparing
 * functions.
 */
import type { Dice } from '../network/dice'
import { at, box, type Colours, disc, downwards, line, shaded, shape, sign, times } from './drawing'

/** Colours of the roof, of the walls, of what adorns them and of timber. */
type Paint = [roof: string, wall: string, trim: string, wood: string]

/** The operator's mark. */
const mark = (x: number, y: number, size: number) =>
  box(x, y, size, size, '#ff5034', size * 0.26) +
  sign('cup', '#fff', size * 0.7, x + size * 0.15, y + size * 0.15, { weight: 2.2 })

/**
 * Bars 4 wide divide the glass into `count` panes, each bar centred on its boundary. With x -208,
 * width 118 and 4 panes, the three bars begin at -180.5, -151 and -121.5.
 */
const panes = (x: number, y: number, width: number, height: number, glass: string, count: number) =>
  box(x, y, width, height, glass) +
  times(count - 1, index => box(x + (width * (index + 1)) / count - 2, y, 4, height, '#ffffffaa'))

const door = (glass: string) =>
  box(-32, -58, 64, 58, '#47536b', 4) + box(-27, -53, 25, 53, glass) + box(2, -53, 25, 53, glass)

/**
 * A pointed arch with its left foot at `x`, `y`. The sides rise to 0.6 of the height, and both
 * curves bend at 0.86 of it (0.6 + 0.26 and 1 - 0.14), which makes the halves mirror each other.
 * With x -48, width 96 and height 158, the tip is at 0, -158.
 */
const arch = (x: number, y: number, width: number, height: number, fill: string) =>
  shape(
    `M${x} ${y}v${-height * 0.6}q0 ${-height * 0.26} ${width / 2} ${-height * 0.4}q${width / 2} ${height * 0.14} ${width / 2} ${height * 0.4}v${height * 0.6}Z`,
    fill,
  )

/** Stands on y 0, some 460 wide, with its door at x 0. `glass` is what the windows show. */
type Building = (glass: string, paint: Paint) => string

/** A restaurant across the motorway, which passes below. */
const bridge: Building = (glass, [roof, wall, trim]) =>
  shape('M-40-52h80L172 132h-344Z', '#6d727d') +
  line('M0-46v18M0-12v22M0 32v28M0 84v40', '#f3f4f6', 6) +
  [-208, 142].map(x => box(x, -150, 66, 150, wall) + panes(x + 10, -132, 46, 118, glass, 2)).join('') +
  shape('M-236-134C-120-186 120-186 236-134v70c-110-26-362-26-472 0Z', roof) +
  shape('M-220-122c112-44 328-44 440 0v40c-110-26-330-26-440 0Z', glass) +
  times(13, index => line(`M${-198 + index * 33} ${-130 - Math.sin((index / 12) * 3.14) * 26}v48`, wall, 4)) +
  shape('M-236-64c110-26 362-26 472 0v10c-110-24-362-24-472 0Z', trim) +
  mark(-24, -200, 48)

/**
 * `bridge` has a name because `buildingOf` must recognise it; the other designs need none.
 */
const buildings: Building[] = [
  bridge,

  // A hall of glass below a wing.
  (glass, [roof, wall]) =>
    shape('M-204 0v-78C-110-136 60-168 204-136V0Z', glass) +
    times(10, index => line(`M${-164 + index * 37} 0v${-92 - Math.sin((index + 1) / 4) * 44}`, '#ffffff99', 3)) +
    line('M-204-54h408', '#ffffff99', 3) +
    times(4, index => shape(`M${-186 + index * 112} 0l14-136h9l-9 136Z`, wall)) +
    door(glass) +
    shape('M-262-62C-150-150 70-206 272-140l-8 26C90-172-120-122-240-44Z', roof) +
    shape('M-240-44C-120-122 90-172 264-114l-24 6C80-152-110-106-214-50Z', '#00000030') +
    mark(-24, -118, 48),

  // An arcade around a high portal, with a frieze of tiles.
  (glass, [roof, wall, trim]) =>
    box(-226, -112, 452, 112, wall) +
    box(-234, -126, 468, 20, trim, 3) +
    times(22, index => shape(`M${-222 + index * 21}-116l7-6 7 6-7 6Z`, '#ffffffcc')) +
    times(8, index => arch(-214 + index * 44 + (index > 3 ? 80 : 0), 0, 34, 86, glass)) +
    box(-66, -186, 132, 186, wall) +
    box(-66, -186, 132, 186, '#ffffff38') +
    box(-74, -200, 148, 18, roof, 3) +
    arch(-48, 0, 96, 158, trim) +
    arch(-38, 0, 76, 136, glass) +
    door(glass) +
    mark(-19, -112, 38),

  // Gables of timber on a foot of stone.
  (glass, [roof, , trim, wood]) => {
    // `x` is the middle of the gable and `height` that of its timber. The roof juts out 22 on both
    // sides and 20 above: with x 0, width 196 and height 196, the walls run from -98 to 98 and the
    // ridge reaches -216.
    const gable = (x: number, width: number, height: number) =>
      shape(`M${x - width / 2}-84L${x}${-height}L${x + width / 2}-84V0H${x - width / 2}Z`, wood) +
      times(5, plank => line(`M${x - width / 2 + 6} ${-24 - plank * 14}h${width - 12}`, '#00000022', 2)) +
      shape(
        `M${x - width / 2 - 22}-70L${x}${-height - 20}L${x + width / 2 + 22}-70h-22L${x}${-height + 8}L${x - width / 2}-70Z`,
        roof,
      )
    // The middle gable has to follow the outer ones and their windows, whose inner edges it
    // covers: it begins at x -98, while the left gable reaches -73 and its window -90.
    return (
      gable(-148, 150, 150) +
      gable(148, 150, 150) +
      panes(-208, -72, 118, 46, glass, 4) +
      panes(90, -72, 118, 46, glass, 4) +
      gable(0, 196, 196) +
      shape('M-48-92 0-150 48-92Z', glass) +
      line('M0-150v58', '#fff', 4) +
      panes(-80, -74, 40, 50, glass, 2) +
      panes(40, -74, 40, 50, glass, 2) +
      box(-226, -18, 452, 18, trim) +
      times(20, stone => disc(-212 + stone * 22, -8, 6, '#ffffff33')) +
      door(glass) +
      mark(-18, -98, 36)
    )
  },

  // Round halls like felt tents, with a ribbon of ornaments.
  (glass, [roof, , trim]) => {
    // Drawn around x 0 with its foot on y 0, so that scaling leaves the tent on the ground.
    const tent = (x: number, size: number) =>
      at(
        x,
        0,
        size,
        shape('M-112 0v-74h224V0Z', '#fbf7ef') +
          shape('M-124-72C-104-118-56-150 0-160 56-150 104-118 124-72Z', roof) +
          shape('M0-160C24-142 34-110 36-72h-72C-34-110-24-142 0-160Z', '#ffffff30') +
          box(-14, -172, 28, 16, trim, 5) +
          box(-116, -74, 232, 17, trim) +
          times(13, index => shape(`M${-110 + index * 17}-60l8-10 8 10Z`, '#fff3d6')) +
          panes(-98, -46, 56, 34, glass, 3) +
          panes(42, -46, 56, 34, glass, 3),
      )
    // The glass passage lies behind all tents, and the large tent comes last, as its roof overlaps
    // those of the small ones.
    return (
      panes(-190, -50, 380, 50, glass, 12) +
      tent(-164, 0.72) +
      tent(164, 0.72) +
      tent(0, 1.16) +
      door(glass) +
      mark(-20, -132, 40)
    )
  },

  // Boxes put on one another.
  (glass, [roof, wall, trim]) =>
    box(-226, -86, 300, 86, wall) +
    panes(-210, -66, 150, 50, glass, 5) +
    box(40, -150, 176, 150, roof) +
    panes(58, -130, 140, 46, glass, 3) +
    panes(58, -66, 140, 66, glass, 4) +
    box(-170, -160, 236, 78, trim) +
    times(12, fin => box(-160 + fin * 15, -152, 7, 62, '#ffffff40')) +
    panes(14, -148, 40, 54, glass, 2) +
    box(-170, -86, 236, 8, '#00000022') +
    door(glass) +
    mark(-26, -148, 50),

  // A low hall with solar panels, and a tower that is seen from far.
  (glass, [roof, wall, trim]) =>
    times(
      5,
      index =>
        shape(`M${-226 + index * 78}-90l18-44h60v44Z`, wall) +
        shape(`M${-222 + index * 78}-94l16-38h46l-16 38Z`, '#3d5f9c') +
        line(`M${-214 + index * 78}-112h46`, '#8fb0e0', 2),
    ) +
    box(-234, -92, 400, 92, wall) +
    box(-234, -92, 400, 14, roof) +
    panes(-218, -66, 368, 46, glass, 11) +
    door(glass) +
    box(172, -258, 54, 258, trim, 4) +
    box(180, -250, 38, 250, '#ffffff2e') +
    mark(164, -252, 70) +
    sign('fuel', '#fff', 34, 182, -170) +
    sign('bowl', '#fff', 34, 182, -126) +
    sign('bed', '#fff', 34, 182, -82),
]

/**
 * Roof, wall and trim, in the order of `Paint`, since the designs take them by position.
 * `buildingOf` adds the timber, which is the same for all.
 */
const paints = [
  ['#e8553a', '#fbf5ec', '#f2a65a'],
  ['#2f7d8c', '#f0dcb6', '#35a3a0'],
  ['#3f5fa8', '#f6f7fa', '#6f92d8'],
  ['#8a3f3a', '#ecc99c', '#c9683f'],
  ['#3d4a5c', '#ffffff', '#e0a33c'],
  ['#4b8a5f', '#faf3e2', '#8fbf6a'],
] as const

/** A colour as it looks in the dark. */
const darkened = (colour: string) =>
  colour.replace(/[\da-f]{2}/g, part => Math.round(parseInt(part, 16) * 0.5 + 30).toString(16))

/** The building of a place, the same one for each of its pictures, and whether the motorway passes below it. */
export function buildingOf(draw: Dice, night: boolean) {
  // The design is picked before the paint. With dice that repeat their throws, swapping the two
  // would give known places another look.
  const body = draw.pick(buildings)
  // By night each channel is halved and raised by 30: "#ffffff" becomes "#9e9e9e". The 30 also
  // keeps every channel at two hexadecimal digits, as even 00 becomes 1e. Colours written into the
  // designs, such as those of the mark, don't change.
  const paint = [...draw.pick(paints), '#c08a5a'].map(colour => (night ? darkened(colour) : colour)) as Paint
  const light: Colours = night ? ['#ffe9a8', '#ffb650'] : ['#d8eefb', '#8fbfe0']
  return { overRoad: body === bridge, drawing: shaded(light, glass => body(glass, paint), downwards) }
}
