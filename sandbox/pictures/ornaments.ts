/*
 * Holds the app's fixed ornaments, from its logo to the grounds of cards and pages, as SVG text
 * built once on loading; `memberCard` alone is a function, since its text and colours vary. `mark`
 * is a bare fragment without a frame, so that both logos can place it. Its road is one path
 * stroked twice, wide in white and then thin in orange; `pathLength="100"` makes the dashes
 * hundredths of the path, from 10 to 26, 44 to 60 and 78 to 94.
 */
import { box, type Colours, downwards, drawing, green, label, orange, shaded, sign } from './drawing'

/** A cup whose steam is a road: the mark of the app, on a field of 100 × 100. */
export const mark =
  shaded(orange, fill => `<rect width="100" height="100" rx="27" fill="${fill}"/>`) +
  '<path d="M24 54h46v9a20 20 0 0 1-20 20h-6a20 20 0 0 1-20-20Z" fill="#fff"/>' +
  '<path d="M69 58h3a8 8 0 0 1 0 16h-6" fill="none" stroke="#fff" stroke-width="5.5" stroke-linecap="round"/>' +
  '<path d="M46 44c-15-9 15-15 2-27" fill="none" stroke="#fff" stroke-width="10.5" stroke-linecap="round"/>' +
  '<path d="M46 44c-15-9 15-15 2-27" fill="none" stroke="#ff6a45" stroke-width="2.4" pathLength="100" stroke-dasharray="16 18" stroke-dashoffset="-10"/>'

export const logo = drawing(100, 100, mark)

/**
 * The mark grows from 100 to 140, so starting at 50 it ends at 190 and is centred on 120, like the
 * two lines of text.
 */
export const startLogo = drawing(
  240,
  300,
  `<g transform="translate(50 8) scale(1.4)">${mark}</g>${label('途憩', 120, 214, 50, '#2b2d33', 'letter-spacing="6"')}${label('温暖每一段出行路', 120, 254, 20, '#9a9da6', 'letter-spacing="2"')}`,
)

/**
 * The sky begins fully transparent (`00` as alpha) so that the page shows through at the top. The
 * layers then run from far to near, and both ranges of hills close at y 420, the lower edge.
 */
export const startGround = drawing(
  750,
  420,
  shaded(['#ff8f5f00', '#ff8f5f2e'], fill => `<rect width="750" height="420" fill="${fill}"/>`, downwards) +
    '<circle cx="548" cy="150" r="58" fill="#ffd9c7"/>' +
    '<path d="M0 232c90-78 150-92 228-30 60-66 128-84 214-6 88-62 196-58 308 28v196H0Z" fill="#ffe3d7"/>' +
    '<path d="M0 296c130-66 268-64 392-18 126 46 240 30 358-14v156H0Z" fill="#ffcdb9"/>' +
    '<path d="M476 286c-30 4-62 14-58 30 6 20-60 30-112 50-44 16-76 34-96 54h316c-14-26-44-36-42-58 2-20 34-28 28-48-4-14-20-20-36-28Z" fill="#fff" opacity=".92"/>' +
    '<path d="M464 304c-8 8-8 16-2 24M452 350c-14 8-30 18-40 30M396 398c-6 8-10 14-12 22" fill="none" stroke="#ffb298" stroke-width="6" stroke-linecap="round"/>',
)

/**
 * The white disc stands out 6 beyond the orange one as a rim; the sign's middle is 45 + 25 = 70.
 */
export const raised = drawing(
  140,
  140,
  '<circle cx="70" cy="70" r="50" fill="#fff"/>' +
    shaded(orange, fill => `<circle cx="70" cy="70" r="44" fill="${fill}"/>`) +
    sign('code', '#fff', 50, 45),
)

export const face = drawing(
  120,
  120,
  shaded(['#ffe4da', '#ffc9b5'], fill => `<rect width="120" height="120" fill="${fill}"/>`) +
    '<circle cx="60" cy="47" r="21" fill="#fff"/><path d="M20 120c2-30 17-44 40-44s38 14 40 44Z" fill="#fff"/>',
)

/**
 * The white sheet starts at about y 200 and covers the lower end of the coloured block, so only
 * the block's upper rounded corners show.
 */
export const updateBackground = drawing(
  600,
  760,
  shaded(['#ff8f5f', '#ff5034'], fill => `<rect width="600" height="300" rx="24" fill="${fill}"/>`) +
    '<circle cx="520" cy="30" r="120" fill="#fff" opacity=".1"/><circle cx="60" cy="190" r="70" fill="#fff" opacity=".08"/>' +
    '<path d="M0 210c160 44 420 44 600-14v540a24 24 0 0 1-24 24H24a24 24 0 0 1-24-24Z" fill="#fff"/>',
)

/**
 * The third argument of `shaded` sets the gradient's direction, here mostly downwards with a slant
 * to the right.
 */
export const cartTop = drawing(
  750,
  180,
  shaded(['#ffd3bd', '#fff0e7'], fill => `<rect width="750" height="180" fill="${fill}"/>`, 'x2=".35" y2="1"') +
    '<circle cx="640" cy="20" r="120" fill="#fff" opacity=".3"/><circle cx="420" cy="190" r="90" fill="#fff" opacity=".22"/>',
)

/**
 * The body comes after the flame and the fins, so it hides their roots.
 */
export const rocket = drawing(
  200,
  200,
  '<path d="M72 142c-18 4-26 22-26 40 18 0 36-8 40-26Z" fill="#ffc25c"/>' +
    '<path d="M66 96 34 108c-4 2-4 6 0 8l28 8ZM104 134l-12 32c-2 4-6 4-8 0l-8-28Z" fill="#ffd9cc"/>' +
    '<path d="M58 122c8-50 44-90 108-88 2 64-38 100-88 108Z" fill="#fff"/><circle cx="120" cy="80" r="16" fill="#6ea8ff"/>',
)

/**
 * The sign is centred in height, as 17 + 30 + 17 = 64. The text starts at 66 through a style,
 * which outranks an attribute of the same name.
 */
export const nearestRibbon = drawing(
  702,
  64,
  shaded(['#d9f6e4', '#f4fcf7'], fill => `<rect width="702" height="64" fill="${fill}"/>`, 'x2="1"') +
    sign('plane', green[1], 30, 24, 17, { weight: 2 }) +
    label('离我最近', 66, 42, 26, '#138a4a', 'style="text-anchor:start"'),
)

/**
 * Both pale discs reach past the card's edges and are cut off there.
 */
export const memberCard = (text: string, colours: Colours) =>
  drawing(
    600,
    360,
    shaded(colours, fill => box(0, 0, 600, 360, fill)) +
      '<circle cx="540" cy="40" r="170" fill="#fff" opacity=".12"/><circle cx="60" cy="360" r="120" fill="#fff" opacity=".1"/>' +
      sign('card', '#fff', 72, 44, 40) +
      label(text, 44, 312, 40, '#fff', 'style="text-anchor:start"'),
  )
