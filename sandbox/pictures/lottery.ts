/*
 * Builds the lottery's pictures as SVG text when the module loads and gathers them by key in
 * `lotteryPictures`. Small helpers return fragments that are joined with `+`, later ones painted
 * over earlier ones, and `drawing` turns them into a picture of a given size. `moving` gives its
 * class and its keyframes the same name, so the body handed to it must carry that class, and two
 * moving parts of one picture need different names.
 */
import {
  amber,
  at,
  blue,
  box,
  type Colours,
  disc,
  downwards,
  drawing,
  grey,
  label,
  line,
  orange,
  pink,
  shaded,
  shape,
  sign,
  teal,
  times,
  toButton,
  violet,
} from './drawing'
import type { Glyph } from './glyphs'

const gold: Colours = ['#ffe39a', '#f5a623']
/**
 * Serves as a ribbon in `resultCard` too, where the second, deeper colour fills the tails.
 */
const festive: Colours = ['#ff6a45', '#c9271c']

/** Moves what `body` draws, unless the phone is set to move less. */
const moving = (name: string, frames: string, timing: string, body: string, more = '') =>
  `<style>@media (prefers-reduced-motion:no-preference){.${name}{animation:${name} ${timing} infinite;transform-box:fill-box;${more}}}@keyframes ${name}{${frames}}</style>${body}`

/**
 * `mouth` is an SVG path whose arc sets the mood by its sweep flag: 0 bows the line below its ends
 * for a smile, 1 lifts it above them for a frown, as in `type1`.
 */
const face = (mouth: string, colours: Colours = amber) =>
  shaded(colours, fill => disc(60, 60, 50, fill)) +
  disc(43, 50, 6, '#5c2a14') +
  disc(77, 50, 6, '#5c2a14') +
  line(mouth, '#5c2a14', 6)
const smile = drawing(120, 120, face('M38 70a24 24 0 0 0 44 0'))

/** A closed box with a question on it, 120 × 120. */
const blindBox = ([light, deep]: Colours) =>
  '<ellipse cx="60" cy="112" rx="44" ry="6" fill="#00000024"/>' +
  shaded([light, deep], fill => box(16, 44, 88, 66, fill, 8), downwards) +
  box(50, 44, 20, 66, '#ffffff55') +
  shaded([light, deep], fill => box(10, 28, 100, 24, fill, 7)) +
  box(50, 28, 20, 24, '#ffffff77') +
  line('M60 28C46 4 24 14 38 26M60 28c14-24 36-14 22-2', '#ffe39a', 7) +
  label('?', 60, 96, 40, '#fff')

/**
 * `shuffle` counts on six entries, since its targets are taken modulo 6 and its grid is two rows
 * of three: a seventh box would start on the place of the fourth.
 */
const boxes = [violet, pink, blue, orange, teal, amber]

/** The blind boxes, which keep changing places. */
const shuffle = () => {
  const places = boxes.map((_, index) => [20 + (index % 3) * 200, index < 3 ? 8 : 218] as const)
  return drawing(
    600,
    432,
    boxes
      .map((colours, index) => {
        // The target lies four places on: 0 goes to 4, 1 to 5, 2 to 0, 3 to 1, 4 to 2 and 5 to 3.
        // No target occurs twice, so halfway through the loop all six places are filled again.
        const [[x, y], [toX, toY]] = [places[index]!, places[(index + 4) % 6]!]
        const [aside, down] = [toX - x, toY - y]
        // Box 0 goes from 20, 8 to 220, 218, so `aside` is 200 and `down` 210: at 25% it is 100
        // across and 210 down, at 50% on its target, at 75% in its old row again, 200 across.
        // Ending at home lets the loop repeat without a jump.
        const frames = `0%,100%{transform:none}25%{transform:translate(${aside / 2}px,${down}px) rotate(8deg)}50%{transform:translate(${aside}px,${down}px)}75%{transform:translate(${aside}px,0) rotate(-8deg)}`
        // The class sits on a group of its own, because a CSS transform replaces a transform
        // attribute on the same element.
        const body = `<g class="swap${index}">${at(x, y, 1.6, blindBox(colours))}</g>`
        return moving(`swap${index}`, frames, '.97s ease-in-out', body)
      })
      .join(''),
  )
}

/**
 * Twelve rays 30 degrees apart are symmetric about 90, 70, so turning them about the centre of
 * their bounding box does not wobble. The box in front rests for the first 60% of its 1.1 s, then
 * jerks about a point near its foot.
 */
const opening = drawing(
  180,
  140,
  moving(
    'rays',
    'to{transform:rotate(1turn)}',
    '6s linear',
    `<g class="rays">${times(12, index => shape('M90 70 84 0h12Z', '#ffe39a', `opacity=".5" transform="rotate(${index * 30} 90 70)"`))}</g>`,
    'transform-origin:center',
  ) +
    moving(
      'shake',
      '0%,60%,100%{transform:none}66%,78%,90%{transform:rotate(-7deg) translateY(-4px)}72%,84%{transform:rotate(7deg) translateY(-4px)}',
      '1.1s ease-in-out',
      `<g class="shake">${at(36, 16, 0.9, blindBox(violet))}</g>`,
      'transform-origin:50% 90%',
    ),
)

/**
 * Remainders scatter the pieces without chance: piece 4 gets 548 % 520 = 28 and 284 % 190 = 94, so
 * it lies at 68, 124. `resultCard` paints its ribbon after them and covers those that reach it.
 */
const confetti = times(26, index =>
  box(
    40 + ((index * 137) % 520),
    30 + ((index * 71) % 190),
    10,
    18,
    ['#ff5034', '#ffc25c', '#6ea8ff', '#5fd38d', '#a99bff'][index % 5]!,
    3,
  ),
)

/** A card with a ribbon across its top, on which the app lays the prize. */
const resultCard = (ribbon: readonly string[], title: string, more: string) =>
  drawing(
    600,
    760,
    box(20, 60, 560, 690, '#fff', 44) +
      shaded(['#fff3d6', '#ffffff'], fill => box(20, 60, 560, 360, fill, 44), downwards) +
      more +
      shape('M0 96h70v84H0l26-42Z M600 96h-70v84h70l-26-42Z', ribbon[1]!) +
      shaded(ribbon, fill => box(44, 72, 512, 92, fill, 18)) +
      label(title, 300, 136, 48, '#fff', 'letter-spacing="6"'),
  )

/**
 * The triangle's base at y 70 is hidden by the gold disc, whose top is at 34, so the two join
 * without a seam. The red disc leaves a gold rim of 98 − 82 = 16.
 */
const pointer = drawing(
  200,
  232,
  shaded(gold, fill => shape('M100 0 132 70H68Z', fill)) +
    shaded(gold, fill => disc(100, 132, 98, fill)) +
    shaded(festive, fill => disc(100, 132, 82, fill), downwards) +
    label('开始', 100, 126, 42, '#fff') +
    label('抽奖', 100, 174, 42, '#fff'),
)

const kind = (glyph: Glyph, colours: Colours) =>
  drawing(120, 120, shaded(colours, fill => disc(60, 60, 52, fill)) + sign(glyph, '#fff', 64, 28))

/** The picture that the welfare centre shows for a kind of lottery. */
const poster = (title: string, text: string, colours: Colours, scene: string) =>
  drawing(
    702,
    280,
    shaded(colours, fill => box(0, 0, 702, 280, fill)) +
      disc(560, 130, 190, '#fff', 'opacity=".12"') +
      label(title, 44, 130, 60, '#fff', 'style="text-anchor:start"') +
      label(text, 46, 184, 28, '#fff', 'style="text-anchor:start"') +
      scene,
  )

/**
 * `lit` counts row by row from 0: 2 is the upper right tile and 4 the middle one. A number outside
 * 0 to 8 lights none.
 */
const tiles = (lit: number) =>
  times(9, index =>
    box(460 + (index % 3) * 68, 40 + Math.floor(index / 3) * 68, 60, 60, index === lit ? '#ffe39a' : '#ffffffd9', 14),
  )

/**
 * Eight sectors of 45 degrees close the circle, and their even number keeps equal colours from
 * meeting. The pointer's base at y 118 lies inside the hub, whose top is at 106.
 */
const wheel =
  disc(560, 140, 116, '#ffffff') +
  times(8, index =>
    shape(
      'M560 140V34a106 106 0 0 1 75 31Z',
      index % 2 ? '#ffd98a' : '#ff8f5f',
      `transform="rotate(${index * 45} 560 140)"`,
    ),
  ) +
  disc(560, 140, 34, '#c9271c') +
  shape('M560 88l16 30h-32Z', '#c9271c')

/**
 * The turn is about 560, 140, the middle of the paper. The zigzag has the paper's colour, so it
 * looks like grey rubbed away.
 */
const ticket =
  `<g transform="rotate(-8 560 140)">${box(440, 70, 240, 140, '#fff6dc', 18)}${box(460, 90, 200, 100, '#c3c7cf', 12)}` +
  `${line('M484 160l40-44 24 44 36-40 30 36', '#fff6dc', 22)}</g>`

export const lotteryPictures = {
  'activities/newluck/smile': smile,
  'clientapp/activities/newluck/smile': smile,
  'activities/newluck/blindbox_box': drawing(120, 120, blindBox(violet)),
  'activities/newluck/minb': shuffle(),
  'activities/newluck/min': opening,
  'activities/newluck/turntable_btn': pointer,
  'activities/newluck/blindbox_modal': resultCard(festive, '恭喜中奖', confetti),
  'activities/newluck/error': resultCard(['#a9b6cc', '#74839d'], '再接再厉', ''),
  'activities/lucky/type1': drawing(120, 120, face('M42 82a22 22 0 0 1 36 0', grey)),
  'activities/lucky/type2': kind('swap', blue),
  'activities/lucky/type3': kind('gift', orange),
  'activities/lucky/type4': kind('ticket', pink),
  'activities/lucky/type5': kind('wallet', amber),
  'activities/lucky/points': kind('coin', amber),
  'activities/common/luck_bg': drawing(
    750,
    900,
    times(16, index =>
      disc(30 + ((index * 211) % 700), 40 + ((index * 149) % 800), 6 + (index % 4) * 5, '#ffe39a', 'opacity=".5"'),
    ) + disc(660, 70, 150, '#fff', 'opacity=".08"'),
  ),
  'activities/common/know2': drawing(
    750,
    1200,
    toButton +
      label('分享给好友', 375, 560, 60, '#fff') +
      label('再得 1 次抽奖机会', 375, 640, 40, '#ffe39a') +
      at(255, 720, 2, blindBox(orange)),
  ),
  'activities/lattice': poster('九宫抽奖', '点亮好运，实物包邮', festive, tiles(2)),
  'activities/turntable': poster('幸运转盘', '转一转，积分拿不停', ['#ffa04a', '#e8541f'], wheel),
  'activities/blindbox': poster(
    '惊喜盲盒',
    '六选一，开出惊喜',
    ['#9a86ff', '#5a3fd0'],
    at(464, 36, 1.7, blindBox(pink)),
  ),
  'activities/scratch': poster('刮刮乐', '刮一刮，有惊喜', ['#ff8a9c', '#d0365a'], ticket),
  'activities/sudoku': poster('幸运九宫格', '九格好礼等你来', ['#4fb5f0', '#2563c9'], tiles(4)),
}
