/*
 * Draws goods as pieces of markup, laid out for a field of about 400 by 400 that the caller places
 * and scales. The table at the end pairs patterns with drawing functions, all callable with dice
 * and the full name, though many need neither. Some take their colour from a word in the name,
 * others from the dice, and the rest look the same every time. Pieces are painted from back to
 * front, usually starting with the shadow. Some patterns overlap, such as the two for 矿泉水, so the
 * narrower one stands first for a search from the top.
 */
import type { Dice } from '../network/dice'
import { at, box, type Colours, disc, downwards, line, shaded, shape, sign, times } from './drawing'

/**
 * An ellipse about an eighth as high as it is wide, slightly right of the middle. `y` should lie
 * near the lower edge of the thing, and `reach` is half the shadow's width.
 */
const shadow = (y = 330, reach = 110) =>
  `<ellipse cx="204" cy="${y}" rx="${reach}" ry="${reach * 0.12}" fill="#00000022"/>`

/**
 * Pairs of a light and a deep shade. The first match wins, so a name with both 白 and 黑 comes out
 * white; without a match `tintOf` gives undefined and the caller supplies its own pair.
 */
const tints: [RegExp, Colours][] = [
  [/橙/, ['#ff9a72', '#e9482c']],
  [/白/, ['#ffffff', '#d3dae3']],
  [/黑/, ['#5a6170', '#23262e']],
  [/蓝/, ['#6fb0ee', '#2c62b4']],
  [/绿/, ['#45b3a3', '#23877a']],
]
/** The colour that a name mentions. */
const tintOf = (name: string) => tints.find(([word]) => word.test(name))?.[1]

/**
 * The dice are unused but must stay as the first parameter, because the table's functions receive
 * the name second.
 */
const flask = (_: Dice, name: string) => {
  const colours = tintOf(name) ?? ['#ff9a72', '#e9482c']
  // A white sign would disappear on a white flask, so 白 in the name switches it to grey.
  return (
    shadow(352, 70) +
    box(162, 40, 76, 54, '#2c3a4f', 12) +
    box(152, 92, 96, 18, '#c9d1db', 5) +
    shaded(colours, fill => box(146, 110, 108, 240, fill, 20), 'x2="1"') +
    box(162, 130, 12, 190, '#ffffff44', 6) +
    sign('cup', /白/.test(name) ? '#59626f' : '#fff', 44, 182, 206)
  )
}

const chair = (_: Dice, name: string) => {
  // A chair whose name mentions no colour gets the same pair as 绿.
  const colours = tintOf(name) ?? ['#45b3a3', '#23877a']
  // The crossed legs go before the cloth, which hides their upper ends. The seat uses the deeper
  // shade flat, which sets it apart from the shaded back, and the armrests lie on top.
  return (
    shadow(344, 130) +
    line('M112 332 274 210M284 332 122 210M104 98v130M294 98v130', '#3c4654', 11) +
    shaded(colours, fill => shape('M104 84c60 18 130 18 190 0l-6 108c-60 16-118 16-178 0Z', fill), downwards) +
    shape('M100 206c66 20 134 20 198 0l10 44c-70 24-148 24-218 0Z', colours[1]) +
    line('M84 196h38M276 196h38', '#2c3340', 13)
  )
}

/**
 * The lens is three discs around 158, 202, from large to small. The highlight sits 18 units up and
 * to the left of that centre, which makes the glass look curved.
 */
const recorder = () =>
  shadow(320, 120) +
  box(176, 60, 48, 60, '#3a404b', 8) +
  shaded(['#4b5260', '#23272f'], fill => box(76, 112, 248, 180, fill, 30), downwards) +
  disc(158, 202, 64, '#14171c') +
  disc(158, 202, 46, '#2f4a78') +
  disc(158, 202, 26, '#101826') +
  disc(140, 184, 11, '#fff', 'opacity=".75"') +
  disc(278, 150, 7, '#ff5034') +
  line('M252 232h40M252 250h28', '#7b8494', 7)

/**
 * The hose starts at x 262, inside the body that ends at 270, so painting the body later hides the
 * joint. The figure on the display is fixed text.
 */
const pump = () =>
  shadow(338, 110) +
  line('M262 130c70 6 76 100 30 150', '#2c3340', 12) +
  shaded(['#ffc25c', '#f0921e'], fill => box(110, 96, 160, 236, fill, 30), downwards) +
  box(134, 124, 112, 74, '#23303d', 10) +
  `<text x="190" y="174" font-size="38" font-family="monospace" font-weight="700" fill="#7ff0c3" text-anchor="middle">2.5</text>` +
  disc(190, 256, 34, '#fff') +
  sign('bolt', '#f0921e', 40, 170, 236)

/**
 * The cushion is a single curve with a stroke 84 wide, not a filled shape. Its ends lie at x 116
 * and 284, where the two small discs sit, so they must move along with the curve.
 */
const pillow = () =>
  shadow(330, 130) +
  line('M116 286C52 186 116 104 200 104s148 82 84 182', '#5f78b8', 84) +
  line('M108 270C66 180 122 118 200 118', '#8fa4dc', 16) +
  disc(116, 292, 7, '#f4f6fb') +
  disc(284, 292, 7, '#f4f6fb')

/**
 * The cables come first so that the case covers their ends. Of the four lamps, at 222, 248, 274
 * and 300, the first three are green and the last is grey.
 */
const power = () =>
  shadow(320, 130) +
  line('M112 122c-60-50 40-96 92-58M290 122c54-40-20-92-74-58', '#e2392d', 9) +
  shaded(['#3e4653', '#1f242c'], fill => box(72, 118, 256, 186, fill, 26), downwards) +
  box(72, 150, 256, 12, '#ff5034') +
  sign('bolt', '#ffd35c', 90, 96, 178, { fill: '#ffd35c' }) +
  times(4, index => disc(222 + index * 26, 226, 8, index < 3 ? '#6fe0a0' : '#59606c'))

/**
 * The handle's ends at y 118 vanish behind the lid, which begins at 110. The lid stands out 12
 * units beyond the body on both sides.
 */
const cooler = () =>
  shadow(330, 140) +
  line('M122 118c0-52 156-52 156 0', '#59687e', 13) +
  box(64, 110, 272, 52, '#4d86d8', 14) +
  shaded(['#ffffff', '#dfe7f1'], fill => box(76, 160, 248, 162, fill, 14), downwards) +
  sign('drop', '#4d86d8', 70, 104, 202) +
  box(214, 206, 84, 40, '#23303d', 8) +
  `<text x="256" y="235" font-size="26" font-family="monospace" font-weight="700" fill="#8fd0ff" text-anchor="middle">-5°</text>`

/**
 * Drawn lying flat and then turned by 32 degrees around 200, 200, so the beam points up to the
 * right. Edit the coordinates as if it were level.
 */
const torch = () =>
  `<g transform="rotate(-32 200 200)">${
    shape('M292 150l100-46v192l-100-46Z', '#fff3b8', 'opacity=".75"') +
    shaded(['#4b5260', '#23272f'], fill => box(40, 170, 190, 60, fill, 12), downwards) +
    shape('M226 164l44-22a10 10 0 0 1 14 10v96a10 10 0 0 1-14 10l-44-22Z', '#2c3340') +
    box(280, 146, 12, 108, '#ffd35c', 5) +
    times(5, index => line(`M${66 + index * 20} 178v44`, '#5d6675', 5)) +
    box(180, 184, 28, 14, '#ff5034', 7)
  }</g>`

/**
 * One glove is built as a string and used twice, so a change shows in both hands.
 */
const gloves = () => {
  const glove =
    shape(
      'M40 150c-26-10-38-46-20-54 14-6 26 16 34 22V34c0-18 26-18 26 0v56-76c0-18 27-18 27 0v76-68c0-18 26-18 26 0v72-48c0-16 24-16 24 0v102c0 28-14 44-26 56H62Z',
      '#39424f',
    ) +
    times(4, index => disc(76 + index * 20, 128, 6, '#ff8a5c')) +
    box(58, 204, 78, 44, '#ff6b45', 8)
  // Transforms apply from right to left: the second glove is tilted, mirrored and then moved.
  // Mirroring makes its x run leftwards, hence the start at 368, and turns the same tilt of -8 the
  // other way.
  return (
    shadow(338, 130) +
    `<g transform="translate(36 82) rotate(-8)">${glove}</g><g transform="translate(368 70) scale(-1 1) rotate(-8)">${glove}</g>`
  )
}

/**
 * 3.1 is close to pi, so the sine rises and falls once across the seven strips and their tops
 * follow the curved edge: 126 at the first, about 106 in the middle and 125 at the last. The
 * outline is painted last to cover the strips' ends.
 */
const sunshade = () =>
  shadow(316, 150) +
  shape('M38 130c100-34 224-34 324 0l-14 160c-96-18-200-18-296 0Z', '#b9c3d1') +
  times(7, index => shape(`M${56 + index * 42} ${126 - Math.sin((index / 6) * 3.1) * 20}h20l-2 158h-16Z`, '#e9eef5')) +
  line('M38 130c100-34 224-34 324 0l-14 160c-96-18-200-18-296 0Z', '#39424f', 7)

/**
 * The screen leaves a frame of 10 at the left and right. Both clamps overlap the phone by 4 units,
 * so they seem to grip it.
 */
const holder = () =>
  shadow(346, 90) +
  box(184, 250, 32, 70, '#39424f', 8) +
  box(130, 314, 140, 28, '#2c3340', 14) +
  shaded(['#39424f', '#1f242c'], fill => box(126, 52, 148, 216, fill, 22), downwards) +
  shaded(['#8fc9ff', '#ffe3c4'], fill => box(136, 64, 128, 192, fill, 12), downwards) +
  sign('pin', '#ff5034', 60, 170, 118, { fill: '#ff503433' }) +
  box(108, 140, 22, 60, '#ff6b45', 8) +
  box(270, 140, 22, 60, '#ff6b45', 8)

/**
 * The towels are 68 high but only 66 apart, and this overlap of 2 avoids gaps. The first colour
 * lies at the bottom, at y 250, and the third on top at 118.
 */
const towels = () =>
  shadow(330, 140) +
  (['#ff9d80', '#fff4ea', '#7fc4bd'] as const)
    .map(
      (colour, index) =>
        box(78, 250 - index * 66, 244, 68, colour, 30) + line(`M96 ${284 - index * 66}h196`, '#00000018', 5),
    )
    .join('')

/**
 * A bottle on its own origin, 60 wide and 250 high, kept as a string so that the single bottle and
 * the crate share it.
 */
const water =
  box(16, 0, 28, 22, '#3f86d8', 5) +
  shape('M14 22h32c10 10 14 22 14 36v180a12 12 0 0 1-12 12H12a12 12 0 0 1-12-12V58c0-14 4-26 14-36Z', '#d5ecfb') +
  box(0, 96, 60, 60, '#3f86d8') +
  sign('drop', '#fff', 34, 13, 109)

/**
 * Scaled by 1.12 it measures 67.2 by 280, so starting at 166, 60 centres it near x 200 and sets
 * its foot at 340, on the shadow.
 */
const bottleOfWater = () => shadow(338, 60) + at(166, 60, 1.12, water)

/**
 * Bottles 60 wide stand 56 apart and overlap by 4. They end at 324, and the crate, painted later
 * from 246 to 330, hides their lower part.
 */
const crateOfWater = () =>
  shadow(338, 140) +
  times(4, index => at(84 + index * 56, 74, 1, water)) +
  shape('M70 246h256v70a14 14 0 0 1-14 14H84a14 14 0 0 1-14-14Z', '#c98a55') +
  line('M92 288h212', '#a96f38', 5)

const can = (draw: Dice) => {
  // The type annotation keeps the picked pair a `Colours` rather than a plain list of strings, as
  // `shaded` expects.
  const colours: Colours = draw.pick([
    ['#3f6fe0', '#1f3f9a'],
    ['#f0503f', '#a8231f'],
    ['#25b15d', '#127a3c'],
  ])
  // The body is painted over the lower edge of the lid. The slanted band runs from 122 to 278,
  // exactly the body's width, so the two must be changed together.
  return (
    shadow(350, 76) +
    '<ellipse cx="200" cy="62" rx="60" ry="13" fill="#c9d1db"/>' +
    shaded(['#eef2f6', '#aeb8c4'], fill => shape('M136 78q64 22 128 0l10 28H126Z', fill), 'x2="1"') +
    shaded(colours, fill => box(122, 104, 156, 222, fill, 10), 'x2="1"') +
    shape('M130 326h140l-8 18H138Z', '#b4bdc9') +
    shape('M122 230l156-70v70l-156 70Z', '#ffffff40') +
    sign('bolt', '#fff', 104, 148, 152, { fill: '#ffd35c' }) +
    box(136, 118, 12, 190, '#ffffff55', 6)
  )
}

/**
 * The handle goes first so that its ends disappear behind the body. The white label is 200 wide,
 * matching the body from 114 to 314.
 */
const jug = () =>
  shadow(346, 116) +
  line('M150 112c-46 0-46 76-2 82', '#2f6fb0', 20) +
  box(206, 44, 62, 44, '#ffb340', 8) +
  shaded(
    ['#8fd0f5', '#3f93d6'],
    fill =>
      shape('M160 88h120c26 18 34 40 34 70v160a24 24 0 0 1-24 24H138a24 24 0 0 1-24-24V176c0-34 16-60 46-88Z', fill),
    downwards,
  ) +
  box(114, 202, 200, 92, '#fff') +
  sign('car', '#2f6fb0', 80, 174, 206)

/** A car, with drops above it if it is washed, or else with a wrench. */
const carCare = (_: Dice, name: string) =>
  shadow(322, 130) +
  sign('car', '#2f6fb0', 210, 95, 120, { fill: '#d5ecfb' }) +
  (/洗/.test(name)
    ? times(3, index => sign('drop', '#3f93d6', 52, 98 + index * 76, index % 2 ? 88 : 104, { fill: '#8fd0f5' }))
    : sign('wrench', '#e9482c', 84, 158, 84))

/**
 * Five pieces, every second one 18 lower and darker, turn by 16 degrees more from one to the next:
 * -34, -18, -2, 14 and 30. That looks scattered without using the dice.
 */
const pouch = () =>
  shadow(350, 118) +
  shaded(['#b5482a', '#7a2a18'], fill => shape('M98 66h204l-10 22 18 236-10 22H100l-10-22 18-236Z', fill), downwards) +
  line('M106 92h188', '#ffffff66', 5) +
  '<ellipse cx="200" cy="214" rx="76" ry="60" fill="#fff3df"/>' +
  times(
    5,
    index =>
      `<rect x="${146 + index * 22}" y="${190 + (index % 2) * 18}" width="38" height="17" rx="7" fill="${index % 2 ? '#8a3f26' : '#a8552f'}" transform="rotate(${index * 16 - 34} ${164 + index * 20} 206)"/>`,
  ) +
  box(140, 114, 120, 16, '#ffd98a', 8)

/**
 * The toppings' heights repeat as 143, 155 and 149, because `(index * 5) % 3` runs 0, 2, 1. The
 * colours repeat in threes as well, so a colour keeps its height. The remainder stays within 0 to
 * 2, which is why the `!` holds.
 */
const warmMeal = () =>
  shadow(344, 140) +
  line('M150 92c-12-18 12-28 0-50M200 88c-12-18 12-28 0-50M250 92c-12-18 12-28 0-50', '#fff', 8, 'opacity=".85"') +
  shaded(
    ['#ff7a4a', '#d8402a'],
    fill => shape('M58 148h284l-26 180a16 16 0 0 1-16 14H100a16 16 0 0 1-16-14Z', fill),
    downwards,
  ) +
  '<ellipse cx="200" cy="148" rx="146" ry="36" fill="#fff6e4"/><ellipse cx="200" cy="148" rx="128" ry="28" fill="#fffdf6"/>' +
  '<ellipse cx="200" cy="150" rx="98" ry="20" fill="#c9713a"/>' +
  times(9, index =>
    disc(128 + index * 18, 149 + ((index * 5) % 3) * 6 - 6, 9, ['#8a4a30', '#ffa23f', '#7fb24a'][index % 3]!),
  ) +
  box(112, 214, 176, 76, '#fff3df', 12) +
  sign('bowl', '#d8402a', 62, 169, 220)

/**
 * The tissue comes before the box, which covers its lower end from 136 on. The dark opening is
 * painted over the box, so the tissue seems to come out of it.
 */
const wipes = () =>
  shadow(330, 146) +
  shape('M150 128c10-70 86-84 96-22 18 10 12 30-6 40h-90Z', '#ffffff') +
  line('M176 134c8-34 40-40 52-8', '#d5e4ee', 5) +
  shaded(['#7fd0c8', '#3fa39b'], fill => box(54, 136, 292, 184, fill, 26), downwards) +
  '<ellipse cx="200" cy="148" rx="74" ry="17" fill="#2f837c"/>' +
  box(96, 200, 208, 80, '#fff', 16) +
  sign('drop', '#3fa39b', 62, 169, 208)

/**
 * The coil is four unfilled rings with radii 108, 93, 78 and 63. Strokes of 12 at steps of 15
 * leave gaps of 3 between them.
 */
const cable = () =>
  shadow(330, 130) +
  times(4, index =>
    disc(200, 204, 108 - index * 15, 'none', `stroke="${index % 2 ? '#4a5262' : '#5f6a7d'}" stroke-width="12"`),
  ) +
  line('M296 250c30 40 14 74-18 82M110 264c-40 24-40 60-16 76', '#4a5262', 12) +
  box(244, 316, 44, 26, '#dfe4ea', 5) +
  box(78, 326, 40, 26, '#dfe4ea', 5) +
  box(180, 86, 40, 62, '#ff6b45', 8) +
  sign('bolt', '#fff', 30, 185, 102)

const voucher = (draw: Dice) => {
  // The colour depends on the dice alone; the words before 券 don't influence it directly.
  const colour = draw.pick(['#ff6b45', '#2f8fae', '#c48a3a', '#58a74d', '#7a66f2'])
  // The arcs of radius 30 bend inwards and cut the notches at both sides, from 170 to 230. The
  // sides add up to 48 + 60 + 48 = 156, so a different height must keep both edges equal.
  return (
    shadow(306, 140) +
    shape('M60 122h280v48a30 30 0 0 0 0 60v48H60v-48a30 30 0 0 0 0-60Z', colour) +
    line('M264 142v116', '#ffffffaa', 6, 'stroke-dasharray="2 18"') +
    sign('ticket', '#fff', 108, 112, 146, { weight: 1.4 })
  )
}

/** Things to take along, by words in their names. */
export const wares: [RegExp, (draw: Dice, name: string) => string][] = [
  [/券$/, voucher],
  [/肉干|肉脯/, pouch],
  [/自热|泡面/, warmMeal],
  [/湿巾|纸巾/, wipes],
  [/充电线|数据线/, cable],
  [/洗车|精洗|更换/, carCare],
  [/玻璃水|机油|防冻/, jug],
  [/能量|功能饮料|汽水|可乐/, can],
  [/杯/, flask],
  [/椅/, chair],
  [/记录仪/, recorder],
  [/充气泵/, pump],
  [/枕/, pillow],
  [/启动电源|充电宝/, power],
  [/冰箱/, cooler],
  [/手电/, torch],
  [/手套/, gloves],
  [/遮阳/, sunshade],
  [/支架/, holder],
  [/毛巾/, towels],
  [/矿泉水.*(整箱|×)/, crateOfWater],
  [/矿泉水/, bottleOfWater],
]
