/*
 * Holds the line drawings of travel gear, souvenirs, household devices and staple foods as SVG
 * strings, with a table that finds one by words in a product name. The rows are meant to be tried
 * from the top, so a narrow pattern has to stand above a wider one that would also match. Each
 * drawer joins shapes from back to front, and many parts are placed so that a later one hides the
 * raw edge of an earlier one; changing the order of the terms therefore changes the picture. Only
 * magnets and scarf take from the dice, while sack and bottles are makers that run once, when the
 * table is built.
 */
import type { Dice } from '../network/dice'
import { at, box, type Colours, disc, downwards, label, line, shaded, shape, sign, times } from './drawing'

/**
 * Both arguments have defaults, so most drawers give just a width. Taller things pass a y of about
 * 350, to keep the shadow at their foot.
 */
const floor = (reach = 120, y = 340) =>
  `<ellipse cx="204" cy="${y}" rx="${reach}" ry="${reach * 0.12}" fill="#00000022"/>`
/**
 * Takes a free path where block takes a rectangle; both hand downwards to shaded, so the two kinds
 * of part are shaded alike within one picture.
 */
const filled = (colours: Colours, path: string) => shaded(colours, fill => shape(path, fill), downwards)
const block = (colours: Colours, x: number, y: number, width: number, height: number, radius = 12) =>
  shaded(colours, fill => box(x, y, width, height, fill, radius), downwards)

/**
 * These pairs are shared by several drawers, so a change of shade here shows in more than one
 * picture. The type is written out because a bare array literal would be inferred as string[].
 */
const dark: Colours = ['#4b5260', '#23272f']
const white: Colours = ['#ffffff', '#dfe5ec']
const red: Colours = ['#ff7a5c', '#d8321f']
const sea: Colours = ['#6cc7bd', '#2f8a80']

/**
 * The metal foot starts at y 200, just where the body ends (80 + 120), and the contact at 326
 * covers the last 2 units of its rounded end at 328. In sign the size stands before the position,
 * and the position is a corner: a bolt of 40 centred on x 200 starts at 180.
 */
const charger = () =>
  floor(90) +
  block(dark, 130, 80, 140, 120, 24) +
  box(154, 112, 40, 22, '#11151c', 4) +
  box(206, 112, 40, 22, '#ff8a3d', 4) +
  sign('bolt', '#7ff0c3', 40, 180, 146) +
  filled(['#d5dbe3', '#98a2b0'], 'M146 200h108l-14 116a14 14 0 0 1-14 12h-52a14 14 0 0 1-14-12Z') +
  box(180, 326, 40, 16, '#c98a3d', 5) +
  line('M150 236h100', '#7b8594', 6)

/**
 * The straps at y 200 start at 84 and 316, close to the bulging sides, and run outwards. They come
 * last and so lie over the edge of the cushion.
 */
const cushion = () =>
  floor(110) +
  filled(
    ['#6f86c4', '#43589a'],
    'M92 110c20-30 196-30 216 0 20 60 20 130 0 200-20 30-196 30-216 0-20-70-20-140 0-200Z',
  ) +
  line('M200 96v230M140 112c-14 60-14 130 0 196M260 112c14 60 14 130 0 196', '#8fa4dc', 7) +
  line('M84 200H44M316 200h40', '#2c3340', 16)

/**
 * The label spans y 204 to 280, so its middle is 242; the sparkle of 52 starts at 242 - 26 = 216
 * to sit centred in it.
 */
const scent = () =>
  floor(90) +
  line('M172 60c-14-16 12-24 0-44M216 60c-14-16 12-24 0-44', '#ffffff', 7, 'opacity=".8"') +
  block(['#b5835a', '#7d5433'], 146, 76, 108, 62, 14) +
  block(['#fdf3e3', '#e8cfa6'], 118, 134, 164, 200, 30) +
  box(140, 204, 120, 76, '#ffffff', 8) +
  sign('sparkle', '#7d5433', 52, 174, 216)

/**
 * The body narrows by 20 on both sides towards the bottom. The lid is drawn after it and covers
 * its upper edge, and the handle follows the lid because its ends rest at y 132, on the lid's top.
 */
const crate = () =>
  floor(140) +
  filled(['#5a6372', '#333a45'], 'M60 150h280l-20 180H80Z') +
  box(48, 132, 304, 34, '#6f7a8c', 8) +
  times(3, index => line(`M${132 + index * 68} 172l-4 150`, '#7c8798', 5)) +
  box(164, 200, 72, 24, '#23272f', 12) +
  line('M120 132c0-54 160-54 160 0', '#ff6b45', 12)

/**
 * The hose and the valve come before the red cylinder, which hides their lower ends. Text is
 * centred on 196, the middle of a cylinder that runs from 140 to 252, and the half-clear strip
 * comes last to lie over the red as a highlight.
 */
const extinguisher = () =>
  floor(70, 352) +
  line('M196 92c60-30 90 10 84 80v60', '#2c3340', 14) +
  box(174, 60, 44, 40, '#2c3340', 6) +
  line('M160 62h86', '#39424f', 14) +
  block(red, 140, 100, 112, 250, 34) +
  box(140, 190, 112, 84, '#fff7ef') +
  label('灭火器', 196, 244, 30, '#d8321f') +
  disc(226, 84, 10, '#7ff0c3') +
  box(158, 124, 12, 52, '#ffffff66', 6)

/**
 * The rounded corners come from the strokes: each has the colour of its own fill and a round join,
 * so the red triangle grows by 15 on all sides and the pale one by 7. The pale one is painted over
 * the red, not cut out of it, and what is left uncovered is the band. The dotted line lies on that
 * band.
 */
const triangle = () =>
  floor(150) +
  shape('M200 56 356 326H44Z', '#e2392d', 'stroke="#e2392d" stroke-width="30" stroke-linejoin="round"') +
  shape('M200 138 288 288H112Z', '#fdf2ec', 'stroke="#fdf2ec" stroke-width="14" stroke-linejoin="round"') +
  line('M200 60 352 322H48Z', '#ffb19c', 5, 'stroke-dasharray="2 16"')

/**
 * The shoulder strips run from y 64 down by 148 and so end at 212, exactly where the upper band
 * begins. Moving that band means changing their length too.
 */
const vest = () =>
  floor(110, 350) +
  filled(['#e9ff5c', '#b8dc1f'], 'M120 60h44c10 40 62 40 72 0h44l44 70-20 40v172H96V170l-20-40Z') +
  box(96, 212, 208, 30, '#eef1f5') +
  box(96, 270, 208, 30, '#eef1f5') +
  line('M148 64l6 148M252 64l-6 148', '#eef1f5', 24) +
  line('M200 96v246', '#7f9a12', 5)

/**
 * Radii go 112, 92, 72, 52 with a stroke of 17, which leaves a gap of 3 between the coils. The
 * fill must stay none, as the rings are meant to be open; index 0 and 2 take the darker orange.
 */
const rope = () =>
  floor(130) +
  times(4, index =>
    disc(200, 200, 112 - index * 20, 'none', `stroke="${index % 2 ? '#ff8a3d' : '#f0642c'}" stroke-width="17"`),
  ) +
  line('M296 270c30 30 30 60 4 70M104 270c-30 30-30 60-4 70', '#f0642c', 17) +
  line('M286 336c-24 14-40-8-22-22M114 336c24 14 40-8 22-22', '#6f7a8c', 13)

/**
 * Lid and body overlap between y 216 and 220. The dark strip from 208 to 222 covers that seam, and
 * the clasps come after it because they reach across from 196 to 236.
 */
const toolbox = () =>
  floor(150) +
  line('M150 140c0-50 100-50 100 0', '#2c3340', 16) +
  block(red, 52, 140, 296, 80, 14) +
  block(['#e2392d', '#a8211a'], 52, 216, 296, 118, 12) +
  box(52, 208, 296, 14, '#7d1a14') +
  box(112, 196, 36, 40, '#e3e8ee', 5) +
  box(252, 196, 36, 40, '#e3e8ee', 5) +
  sign('wrench', '#fff', 70, 165, 246)

/**
 * SVG applies the transforms of one attribute from right to left, so a bolt is first moved up by
 * 36 and then turned round the hub in steps of 72 degrees. Swapping the two would send the bolts
 * elsewhere. The eight links use steps of 45 and span 74 to 148 from the centre, so they reach
 * past both edges of the tyre, which covers 76 to 138.
 */
const chains = () =>
  floor(130, 350) +
  disc(200, 200, 138, '#2c3340') +
  disc(200, 200, 76, '#c9d1db') +
  disc(200, 200, 60, '#8b95a4') +
  times(5, index => disc(200, 200, 12, '#dfe4ea', `transform="rotate(${index * 72} 200 200) translate(0 -36)"`)) +
  times(
    8,
    index =>
      `<g transform="rotate(${index * 45} 200 200)">${box(186, 52, 28, 74, '#ffb340', 9)}${line('M190 72h20M190 90h20M190 108h20', '#c27a1a', 4)}</g>`,
  )

/**
 * The reading is fixed text, centred on x 200 by its anchor. The dark neck starts at 246, 4 above
 * the lower end of the housing at 250, so that no gap shows.
 */
const gauge = () =>
  floor(70, 350) +
  block(['#ffb340', '#ef8a1f'], 142, 60, 116, 190, 40) +
  box(160, 86, 80, 66, '#1f2a37', 8) +
  `<text x="200" y="132" font-size="36" font-family="monospace" font-weight="700" fill="#7ff0c3" text-anchor="middle">2.4</text>` +
  disc(200, 196, 20, '#fff') +
  block(dark, 172, 246, 56, 74, 10) +
  disc(200, 326, 20, '#8b95a4')

/**
 * The parts are laid out level and turned together by -18 degrees about 200, 210, which keeps
 * their coordinates simple. Neighbours overlap by 10, as at 150 to 160 and 230 to 240, and the
 * later part covers the joint.
 */
const vacuum = () =>
  floor(150) +
  `<g transform="rotate(-18 200 210)">${
    block(dark, 40, 172, 120, 86, 14) +
    block(['#bfe0f5', '#7fb4d8'], 150, 160, 90, 110, 16) +
    block(white, 230, 150, 140, 120, 44) +
    line('M262 152c10-60 90-50 84 10', '#39424f', 20) +
    disc(322, 212, 16, '#ff6b45')
  }</g>`

/**
 * The crossed legs start at y 176, the underside of a top that begins at 132 and is 44 thick. The
 * seven plank lines run from x 82 to 322 and must follow the top to be seen.
 */
const table = () =>
  floor(150) +
  line('M90 176l210 156M310 176 100 332', '#6f7a8c', 13) +
  block(['#e3b67c', '#b9854a'], 40, 132, 320, 44, 10) +
  times(7, index => line(`M${82 + index * 40} 134v40`, '#95683a', 4)) +
  at(250, 74, 0.42, block(white, 0, 40, 100, 100, 16) + line('M100 66c40 0 40 50 0 50', '#dfe5ec', 13)) +
  at(110, 84, 0.34, disc(60, 80, 60, '#ff8a5c') + disc(150, 90, 50, '#8fb45a'))

/**
 * The second triangle repaints the right part of the first in a darker shade, which makes one flat
 * shape look like two sides. The opening follows, and the pale flap shares its left edge from 200,
 * 160 to 148, 334.
 */
const tent = () =>
  floor(170) +
  filled(['#ffb45c', '#e8792c'], 'M200 78 372 334H28Z') +
  filled(['#f0954a', '#c95f1e'], 'M200 78 372 334H236Z') +
  filled(['#4a5262', '#262b35'], 'M200 160 252 334H148Z') +
  shape('M200 160 148 334h-34Z', '#ffd9a0') +
  line('M28 334 8 350M372 334l20 16M200 78v-26', '#6f7a8c', 6) +
  shape('M200 50l36 12-36 14Z', '#e2392d')

/**
 * The quilting lines narrow with the bag and stay centred: the start moves right by 5 as half the
 * width shrinks by 5, so index 0 runs from 126 to 274 and index 3 from 141 to 259.
 */
const sleepingBag = () =>
  floor(120, 352) +
  filled(sea, 'M200 40c70 0 90 60 84 120l-20 170c-4 20-124 20-128 0l-20-170c-6-60 14-120 84-120Z') +
  shape('M200 66c44 0 56 36 52 66-20 24-84 24-104 0-4-30 8-66 52-66Z', '#1f5f58') +
  times(4, index =>
    line(`M${126 + index * 5} ${190 + index * 38}q${74 - index * 5} 26 ${148 - index * 10} 0`, '#257a70', 5),
  ) +
  line('M252 150l-16 176', '#ffd35c', 5)

/**
 * The rolled end is four discs about one centre, their radii falling by 18 from 66 to 12. They
 * must go from large to small, since a larger one drawn later would cover the rest. Their centre
 * is at x 300, the right edge of the flat part.
 */
const mat = () =>
  floor(150) +
  block(['#c9d3de', '#93a1b2'], 70, 180, 230, 130, 6) +
  times(5, index => line(`M${96 + index * 42} 184v122`, '#7f8ea1', 4)) +
  disc(300, 244, 66, '#aebbc9') +
  disc(300, 244, 48, '#d9e1ea') +
  disc(300, 244, 30, '#aebbc9') +
  disc(300, 244, 12, '#6f7d8f') +
  line('M130 172v146M230 172v146', '#ff6b45', 12)

/**
 * The flames come first, so the grate and the body are painted in front of them. The small dark
 * line is drawn after the knob, as its mark.
 */
const stove = () =>
  floor(150) +
  shape('M150 156c-16-40 20-50 14-84 36 18 30 50 22 66 20-8 22-28 18-46 34 24 26 52 10 64Z', '#ff8a3d') +
  shape('M168 156c-6-22 12-28 10-46 22 14 20 34 12 46Z', '#ffd35c') +
  line('M96 168h180M116 160l-20 14M256 160l20 14', '#39424f', 11) +
  block(dark, 52, 176, 296, 130, 18) +
  disc(304, 240, 26, '#8b95a4') +
  line('M304 222v18', '#23272f', 6) +
  box(78, 204, 180, 16, '#5f6a7b', 8) +
  sign('bolt', '#ff8a3d', 44, 146, 236)

/**
 * The upper pot ends at y 192, a little below the top of the lower lid at 190, so it seems to
 * stand on it. The handle starts at x 310, the right side of the lower pot.
 */
const pots = () =>
  floor(140) +
  block(['#8f9bab', '#566172'], 90, 200, 220, 130, 20) +
  box(80, 190, 240, 20, '#b5bfcc', 8) +
  line('M310 236h66', '#2c3340', 17) +
  block(['#a5b0bf', '#6f7b8c'], 118, 122, 164, 70, 14) +
  box(108, 112, 184, 16, '#c9d1db', 8) +
  disc(200, 96, 16, '#ff6b45')

/**
 * The glow is the widest part and has to lie behind the lamp. The glass runs from y 132 to 268;
 * the base begins at 266 and is drawn later, which hides the lower edge.
 */
const lantern = () =>
  floor(90, 350) +
  disc(200, 196, 150, '#fff3b8', 'opacity=".55"') +
  line('M150 96c0-70 100-70 100 0', '#39424f', 11) +
  block(dark, 136, 92, 128, 40, 12) +
  block(['#fff8d6', '#ffd97a'], 146, 132, 108, 136, 8) +
  line('M172 134v132M200 134v132M228 134v132', '#e0a93c', 5) +
  block(dark, 126, 266, 148, 72, 16) +
  disc(200, 302, 14, '#ff6b45')

/**
 * Two magnets are drawn in their own groups, each turned about a point near its own middle, so one
 * can be tilted without moving the other. One value is taken from the dice, for the colour of the
 * round magnet.
 */
const magnets = (draw: Dice) =>
  floor(140) +
  block(['#d9e2ec', '#b3c0cf'], 60, 50, 280, 286, 18) +
  `<g transform="rotate(-6 150 150)">${
    block(['#8fd0f5', '#dff2fb'], 84, 84, 150, 116, 12) +
    shape('M84 178l44-52 28 28 30-44 48 68v10a12 12 0 0 1-12 12H96a12 12 0 0 1-12-12Z', '#4f9a6a') +
    shape('M178 122l8-12 9 13-9 6Z', '#fff')
  }</g>` +
  `<g transform="rotate(8 250 250)">${
    disc(252, 252, 62, draw.pick(['#ffb45c', '#ff9a7a'])) +
    shape('M206 282c10-22 18-8 22-30 8-22 16-4 20 0 8-22 18-14 20 2 14 0 16 10 16 28Z', '#8a5a34') +
    disc(278, 224, 11, '#fff3d0')
  }</g>` +
  disc(110, 270, 20, '#e2392d')

/**
 * The three cards turn by index * 9 - 12, which gives -12, -3 and 6 degrees. The picture group
 * uses the same 6 and the same pivot, so it sits squarely on the white top card with a border of
 * 12; change one angle and the other has to follow. Without join the array would turn into text
 * with commas between the cards.
 */
const postcards = () =>
  floor(150) +
  (['#e8b98a', '#a8cfe0', '#ffffff'] as const)
    .map((colour, index) => `<g transform="rotate(${index * 9 - 12} 200 300)">${box(64, 100, 272, 190, colour, 6)}</g>`)
    .join('') +
  `<g transform="rotate(6 200 300)">${
    block(['#8fc9ff', '#ffe3c4'], 76, 112, 248, 166, 3) +
    shape('M76 250l70-84 40 44 46-70 92 110v28H76Z', '#5f83b8') +
    shape('M232 140l22 28-16 2-8-8-12 10Z', '#fff') +
    box(286, 122, 30, 36, '#ff6b45', 2)
  }</g>`

/**
 * The ring is an unfilled disc whose lower edge, 84 + 40 = 124, is where the link begins. Eyes and
 * lower dots mirror each other about x 200.
 */
const keyring = () =>
  floor(90, 352) +
  disc(200, 84, 40, 'none', 'stroke="#aab4c2" stroke-width="11"') +
  line('M200 124v44', '#aab4c2', 9) +
  filled(
    ['#b5926e', '#7f5f42'],
    'M140 206c-16-40-6-64 8-64s16 30 24 40h56c8-10 10-40 24-40s24 24 8 64c14 60-10 130-60 130s-74-70-60-130Z',
  ) +
  shape('M164 268c0-24 72-24 72 0s-16 56-36 56-36-32-36-56Z', '#f0dcc2') +
  disc(174, 222, 8, '#2b2320') +
  disc(226, 222, 8, '#2b2320') +
  disc(188, 286, 5, '#7f5f42') +
  disc(212, 286, 5, '#7f5f42')

const scarf = (draw: Dice) => {
  // The colours are picked as a set, in one draw, so that shades from the two schemes are not
  // mixed.
  const [first, second, third] = draw.pick([
    ['#d9486f', '#ffd35c', '#2f8fae'],
    ['#7a4fb0', '#ff9a5c', '#f3e6d0'],
  ])
  // Apart from the first move the path is relative, so x shifts the whole motif. The calls use
  // 126, 200 and 274, which keeps the outer two at an equal distance from the middle.
  const ikat = (x: number, colour: string) =>
    shape(`M${x} 90l20 34-14 30 18 36-16 34 18 36-20 40h-14l-16-40 18-36-18-34 16-36-14-30Z`, colour)
  // The same colour is given twice, so both ends of the shading match. Seventeen threads at steps
  // of 15.5 run from x 76 to 324, within the hem from 72 to 328.
  return (
    floor(130, 346) +
    filled([first, first], 'M88 76c70-24 154-24 224 0l16 250c-80 20-176 20-256 0Z') +
    ikat(126, second) +
    ikat(200, third) +
    ikat(274, second) +
    times(17, index => line(`M${76 + index * 15.5} 330v18`, first, 4))
  )
}

/**
 * The straps end at y 130 while the bag begins at 124. Drawing them first lets the cloth cover
 * their ends.
 */
const tote = () =>
  floor(110, 350) +
  line('M140 130c0-110 120-110 120 0', '#c9a878', 15) +
  filled(['#fbf3e2', '#e6d3b0'], 'M92 124h216l14 214H78Z') +
  disc(200, 216, 52, '#ff8a5c') +
  shape('M138 262c0-36 22-26 28-52 6 20 16 8 20-22 4-24 24-24 28 0 4 30 14 42 20 22 6 26 28 16 28 52Z', '#2f8a80') +
  label('大巴扎', 200, 308, 30, '#7d5433')

/**
 * As with tote, the handles are drawn before the body and end 4 below its upper edge.
 */
const giftBag = () =>
  floor(110, 350) +
  line('M152 130c0-84 96-84 96 0', '#c99a4a', 9) +
  filled(['#e2564a', '#a82420'], 'M92 126h216v220H92Z') +
  sign('gift', '#ffe2a0', 104, 148, 182)

/**
 * The flap repeats the corner radius of 14 and the full width of the packet, from 112 to 288, so
 * both must change together. The seal comes after the flap because it lies across its lower edge.
 */
const redPacket = () =>
  floor(90, 350) +
  block(red, 112, 56, 176, 290, 14) +
  shape('M112 70a14 14 0 0 1 14-14h148a14 14 0 0 1 14 14v62c-46 44-130 44-176 0Z', '#ff9478') +
  disc(200, 164, 38, '#ffd98a') +
  label('福', 200, 179, 42, '#b8281a')

/**
 * The motifs are drawn around 0, 0, and the middle one gets y 172 instead of 180, following the
 * dome. On the band nine diamonds of width 24 stand 28 apart, from x 80 to 328; an odd number
 * gives both ends the same yellow.
 */
const cap = () =>
  floor(130) +
  filled(['#2f6f5c', '#184a3c'], 'M76 236c0-90 40-136 124-136s124 46 124 136Z') +
  line('M200 100v130M130 124c-14 30-20 70-20 110M270 124c14 30 20 70 20 110', '#ffd35c', 4) +
  times(3, index =>
    at(
      130 + index * 70,
      180 - (index % 2) * 8,
      1,
      shape('M0-34c24 10 24 46 0 52-24-6-24-42 0-52Z', '#fff4dc') + disc(0, 0, 8, '#e2392d'),
    ),
  ) +
  block(['#3f8a74', '#1f5a49'], 66, 232, 268, 62, 10) +
  times(9, index => shape(`M${80 + index * 28} 262l12-16 12 16-12 16Z`, index % 2 ? '#ff8a5c' : '#ffd35c'))

/**
 * The handle is drawn before the body, which covers where it joins. The base from y 330 to 348
 * comes last and hides the rounded bottom that ends at 340.
 */
const kettle = () =>
  floor(110, 350) +
  line('M262 150c80-10 80 130 4 130', '#2c3340', 19) +
  filled(white, 'M134 110h128l24 214a16 16 0 0 1-16 16H126a16 16 0 0 1-16-16Z') +
  shape('M136 130l-52-16 40 78Z', '#dfe5ec') +
  block(dark, 140, 84, 116, 30, 12) +
  disc(198, 76, 13, '#ff6b45') +
  box(180, 180, 20, 110, '#9ed3f0', 10) +
  block(dark, 104, 330, 188, 18, 8)

/**
 * The lid's flat edge lies at y 160, and the grey band from 156 to 168 is painted over it to hide
 * the seam with the body.
 */
const cooker = () =>
  floor(140, 346) +
  block(white, 74, 130, 252, 206, 56) +
  filled(['#f3f6f9', '#cfd7e0'], 'M84 160c0-90 232-90 232 0Z') +
  box(74, 156, 252, 12, '#b9c3cf') +
  box(158, 74, 84, 22, '#39424f', 11) +
  box(138, 206, 124, 82, '#23303d', 16) +
  `<text x="200" y="258" font-size="38" font-family="monospace" font-weight="700" fill="#ffb45c" text-anchor="middle">0:28</text>`

/**
 * The five pieces alternate between y 232 and 220. Their lowest point is 245, inside the food tray
 * that ends at 256, and the grip is added over the drawer front.
 */
const fryer = () =>
  floor(120, 352) +
  block(dark, 90, 60, 220, 286, 54) +
  box(118, 90, 164, 44, '#11151c', 12) +
  `<text x="200" y="122" font-size="28" font-family="monospace" font-weight="700" fill="#7ff0c3" text-anchor="middle">180°</text>` +
  block(['#5d6675', '#39414e'], 106, 168, 188, 150, 18) +
  block(['#ffcf8a', '#d9822c'], 130, 186, 140, 70, 10) +
  times(5, index => disc(150 + index * 25, 232 - (index % 2) * 12, 13, '#a85a2c')) +
  box(176, 268, 48, 60, '#c9d1db', 12)

/**
 * Nozzle and handle are drawn first and reach under the round housing: the handle starts at y 200,
 * and the housing goes down to 218.
 */
const dryer = () =>
  floor(110, 350) +
  filled(['#d9607a', '#a83a56'], 'M184 200h62l18 130a14 14 0 0 1-14 16h-36a14 14 0 0 1-14-12Z') +
  shape('M40 110l70-16v112l-70-16Z', '#39424f') +
  block(['#f58fa8', '#d9607a'], 104, 82, 210, 136, 68) +
  disc(262, 150, 40, '#fff', 'opacity=".25"') +
  disc(262, 150, 24, '#8f2f48') +
  line('M214 262v40', '#fff', 9)

/**
 * The water is a separate shape laid over the tank, with its surface near y 250. It has to follow
 * the tank, or the tank would hide it.
 */
const humidifier = () =>
  floor(90, 350) +
  line('M178 96c-24-24 20-36-2-70M222 96c24-24-20-36 2-70', '#ffffff', 11, 'opacity=".85"') +
  filled(['#e8f5fb', '#a9d4ea'], 'M200 92c70 40 96 100 90 170-4 50-40 82-90 82s-86-32-90-82c-6-70 20-130 90-170Z') +
  shape('M112 250c50 24 126-24 176 0 0 56-38 94-88 94s-88-38-88-94Z', '#6db8dc') +
  disc(200, 92, 11, '#39424f')

/**
 * The second argument of map is the index, used as left (0) or right (1). The left stem starts at
 * 140 with its tip at 174, the right one at 246 with its tip at 234, so the tips face each other.
 * The stems reach 8 into the case and come after it, so they stand in front.
 */
const earphones = () =>
  floor(120) +
  block(white, 90, 190, 220, 146, 54) +
  line('M92 248h216', '#b9c3cf', 5) +
  disc(200, 276, 6, '#25b15d') +
  [140, 232]
    .map(
      (x, side) =>
        block(white, x + side * 14, 90, 24, 108, 12) +
        disc(x + (side ? 10 : 26), 100, 33, '#f4f7fa') +
        disc(x + (side ? 2 : 34), 100, 14, '#59626f'),
    )
    .join('')

/**
 * Both cones share the height 226 and lie 60 to either side of x 200, where the plus sign is
 * centred.
 */
const speaker = () =>
  floor(140) +
  block(['#3f8fae', '#1f5a72'], 50, 130, 300, 190, 70) +
  disc(140, 226, 56, '#163f50') +
  disc(140, 226, 26, '#2f7a96') +
  disc(260, 226, 56, '#163f50') +
  disc(260, 226, 26, '#2f7a96') +
  line('M60 150C20 80 90 70 110 134', '#ff8a5c', 11) +
  line('M184 154h32M200 138v32', '#fff', 6)

/**
 * The strap is one long piece from y 36 to 356, and the case is laid over its middle. The screen
 * is inset by 14 on each side, so a new case size needs a matching screen.
 */
const watch = () =>
  floor(80, 356) +
  block(['#ff8a5c', '#e0562c'], 148, 36, 104, 320, 30) +
  block(dark, 116, 112, 168, 176, 44) +
  box(130, 126, 140, 148, '#0f141b', 34) +
  `<text x="200" y="196" font-size="42" font-family="monospace" font-weight="700" fill="#fff" text-anchor="middle">10:24</text>` +
  line('M152 238l20-16 16 24 18-34 16 26h26', '#7ff0c3', 6) +
  box(284, 176, 12, 40, '#8b95a4', 5)

/**
 * The bolt passes a fill as an extra option besides its colour. The cable is drawn before the
 * plug, which covers its lower end.
 */
const powerBank = () =>
  floor(90, 350) +
  block(white, 124, 60, 152, 282, 26) +
  `<text x="200" y="150" font-size="44" font-family="monospace" font-weight="700" fill="#39424f" text-anchor="middle">98%</text>` +
  sign('bolt', '#ff8a3d', 74, 163, 188, { fill: '#ff8a3d' }) +
  line('M270 92c60 0 56 90 30 140', '#6f7a8c', 11) +
  box(284, 228, 26, 40, '#39424f', 5)

/**
 * The colours and text are fixed by the first call; the function it returns needs no dice. One ink
 * serves the seam, the name and the bottom line, and the disc behind the name is 80 per cent
 * opaque, so the sack shows through a little.
 */
const sack = (name: string, colours: Colours, ink: string) => () =>
  floor(120, 350) +
  filled(colours, 'M96 84c30 12 178 12 208 0 10 30 24 220 6 256-40 14-180 14-220 0-18-36-4-226 6-256Z') +
  line('M98 100c40 10 164 10 204 0', ink, 5, 'stroke-dasharray="10 8"') +
  disc(200, 216, 70, '#ffffffcc') +
  label(name, 200, 230, 42, ink) +
  line('M134 318c40 8 92 8 132 0', ink, 4)

/**
 * The row for this drawing asks for 油 before a blank or at the end, and not right after 机. A name
 * with a size after a blank therefore still matches.
 */
const oil = () =>
  floor(100, 352) +
  box(164, 36, 62, 36, '#e2392d', 8) +
  filled(
    ['#ffe08a', '#eda92c'],
    'M168 72h54c10 30 68 40 72 92v160a24 24 0 0 1-24 24H130a24 24 0 0 1-24-24V164c4-52 52-62 62-92Z',
  ) +
  line('M262 128c40 10 46 74 4 92', '#f6c04a', 17) +
  box(106, 196, 188, 100, '#fffaf0') +
  sign('drop', '#e0911c', 66, 167, 212, { fill: '#ffd35c' })

/**
 * The two ellipses form the lid, the upper one smaller and lighter. They follow the body and hide
 * its straight top edge at y 86.
 */
const tin = () =>
  floor(100, 350) +
  block(['#f7f0e2', '#e2d2b4'], 108, 86, 184, 258, 16) +
  '<ellipse cx="200" cy="88" rx="96" ry="22" fill="#c9a05c"/><ellipse cx="200" cy="82" rx="88" ry="17" fill="#e0bd7c"/>' +
  box(108, 158, 184, 124, '#2f7a96') +
  disc(200, 220, 46, '#fff') +
  sign('drop', '#2f7a96', 54, 173, 192, { fill: '#dff2fb' })

const bottles = (colours: Colours) => () =>
  floor(130, 350) +
  times(3, index => {
    // A bottle reaches from x - 2 to x + 74, so it is 76 wide; steps of 88 leave 12 between them,
    // and the row runs from 74 to 326, centred on 200.
    const x = 76 + index * 88
    // The label has the full width of the bottle and so must be resized with the path. The second
    // colour also tints the fruit sign, which ties the label to the juice.
    return (
      box(x + 20, 70, 32, 30, '#39424f', 6) +
      filled(
        colours,
        `M${x + 18} 98h36c4 34 20 40 20 74v150a20 20 0 0 1-20 20H${x + 18}a20 20 0 0 1-20-20V172c0-34 16-40 20-74Z`,
      ) +
      box(x - 2, 200, 76, 74, '#fffaf0') +
      sign('fruit', colours[1], 42, x + 15, 216)
    )
  })

/** What one takes along or brings home, by words in the names; what stands first wins. */
export const gear: [RegExp, (draw: Dice) => string][] = [
  [/冰箱贴/, magnets],
  [/明信片/, postcards],
  [/钥匙扣/, keyring],
  [/丝巾/, scarf],
  [/帆布包/, tote],
  [/礼袋/, giftBag],
  [/红包/, redPacket],
  [/花帽/, cap],
  [/充电器/, charger],
  [/腰靠/, cushion],
  [/香薰/, scent],
  [/收纳/, crate],
  [/灭火/, extinguisher],
  [/警示/, triangle],
  [/背心/, vest],
  [/拖车绳/, rope],
  [/工具/, toolbox],
  [/防滑链/, chains],
  [/胎压/, gauge],
  [/吸尘/, vacuum],
  [/桌$/, table],
  [/帐篷/, tent],
  [/睡袋/, sleepingBag],
  [/防潮垫/, mat],
  [/炉$|炉具/, stove],
  [/套锅/, pots],
  [/露营灯/, lantern],
  [/水壶/, kettle],
  [/电饭煲/, cooker],
  [/炸锅/, fryer],
  [/吹风机/, dryer],
  [/加湿器/, humidifier],
  [/耳机/, earphones],
  [/音箱/, speaker],
  [/手表/, watch],
  [/(?<!电源)充电宝/, powerBank],
  [/大米/, sack('大米', ['#fbf6ea', '#e3d8bd'], '#3f7a4f')],
  [/面粉/, sack('面粉', ['#f5efe4', '#dccfb8'], '#b5482a')],
  [/(?<!机)油( |$)/, oil],
  [/奶粉/, tin],
  [/石榴汁/, bottles(['#e2465f', '#9a1f3a'])],
  [/沙棘汁/, bottles(['#ffb84a', '#e8761c'])],
]
