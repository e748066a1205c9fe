/*
 * Builds SVG markup as plain strings: the helpers return fragments, callers join them with `+`,
 * and `drawing` wraps the result in a root element. Later fragments paint over earlier ones, so
 * the order of joining is the stacking order. Only `label` escapes what it is given; bodies,
 * paths, colours and `more` go in unchanged and must already be valid markup.
 */
import { escaped } from '../kit'
import { type Glyph, glyphs } from './glyphs'

export type Colours = [light: string, deep: string]

export const orange: Colours = ['#ff8f5f', '#ff5034']
export const amber: Colours = ['#ffc25c', '#ff9420']
export const green: Colours = ['#5fd38d', '#25b15d']
export const blue: Colours = ['#6ea8ff', '#3379fc']
export const violet: Colours = ['#a99bff', '#7a66f2']
export const pink: Colours = ['#ff9db0', '#f7637f']
export const teal: Colours = ['#5ccfd0', '#1fa9b4']
export const grey: Colours = ['#c3c7cf', '#8a8f99']

/**
 * The viewBox equals the size, and `slice` fills a frame of other proportions by cropping what
 * sticks out.
 */
export const drawing = (width: number, height: number, body: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}" preserveAspectRatio="xMidYMid slice">${body}</svg>`

/** Draws `body` with a gradient, which it gets as `fill`. */
export function shaded([from, to]: readonly string[], body: (fill: string) => string, direction = 'x2="1" y2="1"') {
  // Dropping all but word characters turns orange with the default direction into
  // `gff8f5fff5034x21y21`. Equal colours and direction repeat the id, but then the definitions are
  // identical too, so either one serves the fill.
  const id = `g${from}${to}${direction}`.replace(/\W/g, '')
  const stops = `<stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/>`
  return `<linearGradient id="${id}" ${direction}>${stops}</linearGradient>${body(`url(#${id})`)}`
}

export const downwards = 'x2="0" y2="1"'

/** Draws `body` with its origin at x, y. */
export const at = (x: number, y: number, size: number, body: string) =>
  `<g transform="translate(${x} ${y}) scale(${size})">${body}</g>`

export const box = (x: number, y: number, width: number, height: number, fill: string, radius = 0) =>
  `<rect x="${x}" y="${y}" width="${width}" height="${height}" rx="${radius}" fill="${fill}"/>`
export const disc = (x: number, y: number, radius: number, fill: string, more = '') =>
  `<circle cx="${x}" cy="${y}" r="${radius}" fill="${fill}" ${more}/>`
export const shape = (path: string, fill: string, more = '') => `<path d="${path}" fill="${fill}" ${more}/>`
/**
 * Round caps lengthen each dash by the stroke width: `toButton`, at width 8 with dashes of 2 and
 * gaps of 22, shows dots 10 long and 14 apart.
 */
export const line = (path: string, colour: string, width: number, more = '') =>
  `<path d="${path}" fill="none" stroke="${colour}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round" ${more}/>`
export const times = (count: number, draw: (index: number) => string) =>
  Array.from({ length: count }, (_, index) => draw(index)).join('')

/** Leads from the picture of a share guide to the button below it. */
export const toButton = line('M375 1010v130M325 1096l50 50 50-50', '#fff', 8, 'stroke-dasharray="2 22"')

/** A line drawing, `size` wide, with its upper left corner at x, y. */
export function sign(glyph: Glyph, colour: string, size: number, x = 0, y = x, { weight = 1.8, fill = 'none' } = {}) {
  // The divisor takes glyph paths to lie on a grid of 24 units. The stroke scales along: size 48
  // doubles the path, so weight 1.8 is drawn 3.6 wide.
  return `<path d="${glyphs[glyph]}" transform="translate(${x} ${y}) scale(${size / 24})" fill="${fill}" stroke="${colour}" stroke-width="${weight}" stroke-linecap="round" stroke-linejoin="round"/>`
}

export const label = (text: string, x: number, y: number, size: number, fill: string, more = '') =>
  `<text x="${x}" y="${y}" font-size="${size}" fill="${fill}" text-anchor="middle" font-family="system-ui, 'Noto Sans SC', 'PingFang SC', sans-serif" font-weight="600" ${more}>${escaped(text)}</text>`
