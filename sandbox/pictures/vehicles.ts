/*
 * Holds side views of vehicles that are built once, when the module loads, and then reused as
 * finished strings. A shared helper puts a faint shadow down first, then the body in its gradient,
 * and finally the wheels, which thus cover the body's lower edge. A vehicle supplies just its
 * colours, its body as a function of the fill, and the positions of its axles.
 */
import { blue, type Colours, downwards, drawing, green, orange, shaded } from './drawing'

/**
 * Takes the axles' x positions. Height and radius are fixed, so the tyres span 79 to 105 and meet
 * the shadow centred at 104; a body should reach below 79.
 */
const wheels = (...places: number[]) =>
  places
    .map(x => `<circle cx="${x}" cy="92" r="13" fill="#3a3f48"/><circle cx="${x}" cy="92" r="6" fill="#dfe3e9"/>`)
    .join('')

/** A vehicle seen from its side, on a field of 200 × 112. */
const vehicle = (colours: Colours, body: (fill: string) => string, ...axles: number[]) =>
  drawing(
    200,
    112,
    `<ellipse cx="100" cy="104" rx="92" ry="5" fill="#1f2329" opacity=".08"/>${shaded(colours, body, downwards)}${wheels(...axles)}`,
  )

/**
 * Must be declared above the vehicles: their bodies are run while the module loads, and a `const`
 * can't be read before its line.
 */
const glass = '#e9f3ff'

/**
 * Four windows of 28 stand 32 apart, leaving gaps of 4; the slanted front window is a separate
 * path.
 */
export const coach = vehicle(
  blue,
  fill =>
    `<path d="M10 28a10 10 0 0 1 10-10h150a14 14 0 0 1 14 11l6 34v25a4 4 0 0 1-4 4H14a4 4 0 0 1-4-4Z" fill="${fill}"/>` +
    [18, 50, 82, 114].map(x => `<rect x="${x}" y="28" width="28" height="24" rx="4" fill="${glass}"/>`).join('') +
    `<path d="M148 28h21a5 5 0 0 1 5 4l5 26h-27a4 4 0 0 1-4-4Z" fill="${glass}"/><path d="M10 68h180" stroke="#fff" stroke-width="4" opacity=".6"/>`,
  46,
  154,
)

/**
 * The gradient colours the cab alone, while the load box stays grey. Axles at 32 and 62 form a
 * close pair, with 4 units between tyres 26 wide.
 */
export const lorry = vehicle(
  orange,
  fill =>
    '<rect x="6" y="14" width="124" height="68" rx="6" fill="#eceff4"/><path d="M26 14v68M46 14v68M66 14v68M86 14v68M106 14v68" stroke="#d9dee6" stroke-width="3"/>' +
    `<path d="M134 36a6 6 0 0 1 6-6h26a8 8 0 0 1 7 4l18 30a8 8 0 0 1 1 4v18a6 6 0 0 1-6 6h-52Z" fill="${fill}"/><path d="M6 82h130v10H6Z" fill="#8a8f99"/>` +
    `<path d="M146 40h18l14 24h-32Z" fill="${glass}"/>`,
  32,
  62,
  164,
)

export const saloon = vehicle(
  green,
  fill =>
    `<path d="M8 74c0-11 6-15 20-17l20-3 24-23a20 20 0 0 1 14-5h32a24 24 0 0 1 17 7l21 21 22 5c10 2 14 8 14 17v9a6 6 0 0 1-6 6H14a6 6 0 0 1-6-6Z" fill="${fill}"/>` +
    `<path d="M62 54 80 37a10 10 0 0 1 7-3h12v20ZM106 34h13a14 14 0 0 1 10 4l15 16h-38Z" fill="${glass}"/>`,
  48,
  152,
)
