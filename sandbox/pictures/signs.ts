/*
 * Builds small standalone pictures around a glyph or a short text, such as icons, map markers,
 * badges and fillers for empty content. Where a picture has a background, its markup is joined
 * before the sign or label, because later pieces are painted over earlier ones. Colours arrive as
 * a pair and go through `shaded`, whose callback gets the fill to put on the shape. The joined
 * string goes to `drawing` with the picture's size, and nothing is remembered between calls.
 */
import { type Colours, downwards, drawing, green, label, orange, shaded, sign } from './drawing'
import type { Glyph } from './glyphs'

/**
 * The sign takes 42 of the 48 units, with a margin of 3 at both sides. An active tab gets the
 * second orange for its lines and a fill with alpha 26 in hex, about 15 percent, so the outline
 * still stands out against it.
 */
export const tab = (glyph: Glyph, active = false) =>
  drawing(48, 48, sign(glyph, active ? orange[1] : '#7d7e80', 42, 3, 3, { fill: active ? '#ff503426' : 'none' }))

/** A white sign on a coloured tile. */
export const tile = (glyph: Glyph, colours: Colours) =>
  drawing(
    96,
    96,
    shaded(colours, fill => `<rect x="6" y="6" width="84" height="84" rx="28" fill="${fill}"/>`) +
      sign(glyph, '#fff', 50, 23),
  )

/** A dark line over a spot of colour. */
export const duo = (glyph: Glyph, colours = orange, line = '#474a53') =>
  drawing(
    96,
    96,
    shaded(colours, fill => `<circle cx="62" cy="60" r="24" fill="${fill}" opacity=".32"/>`) +
      sign(glyph, line, 76, 8, 8, { weight: 1.5 }),
  )

export const bare = (glyph: Glyph, colour: string, weight = 1.8) =>
  drawing(48, 48, sign(glyph, colour, 44, 2, 2, { weight }))

/**
 * The tip lies at 43, 96: halfway across, but 6 units above the lower edge, which counts when the
 * marker is anchored to a place. The sign of 36 starts at 25, 22, so its middle falls on the white
 * disc's centre at 43, 40.
 */
export const pin = (glyph: Glyph, colours: Colours) =>
  drawing(
    86,
    102,
    '<ellipse cx="43" cy="97" rx="14" ry="4" fill="#0002"/>' +
      shaded(colours, fill => `<path d="M43 96C22 72 7 60 7 40a36 36 0 0 1 72 0c0 20-15 32-36 56Z" fill="${fill}"/>`) +
      `<circle cx="43" cy="40" r="26" fill="#fff"/>${sign(glyph, colours[1], 36, 25, 22)}`,
  )

/** A button of the map that leads to another page, with the page's name. */
export const way = (glyph: Glyph, text: string, colours: Colours) =>
  drawing(
    333,
    162,
    '<rect width="333" height="162" fill="#fff"/>' +
      shaded(
        colours,
        fill =>
          `<circle cx="268" cy="130" r="72" fill="${fill}" opacity=".14"/><rect x="24" y="47" width="68" height="68" rx="22" fill="${fill}"/>`,
      ) +
      sign(glyph, '#fff', 42, 37, 60) +
      label(text, 108, 92, 33, '#1f2329', 'style="text-anchor:start"'),
  )

export const done = drawing(
  96,
  96,
  shaded(green, fill => `<circle cx="48" cy="48" r="44" fill="${fill}"/>`) +
    '<path d="m29 49 13 13 25-26" fill="none" stroke="#fff" stroke-width="7" stroke-linecap="round" stroke-linejoin="round"/>',
)

/**
 * The dot of the exclamation mark is a stroke only 0.1 long; its round caps widen it to a spot of
 * 8 units. With flat caps it would all but vanish.
 */
export const failed = drawing(
  96,
  96,
  shaded(orange, fill => `<circle cx="48" cy="48" r="44" fill="${fill}"/>`) +
    '<path d="M48 26v28m0 14v.1" fill="none" stroke="#fff" stroke-width="8" stroke-linecap="round"/>',
)

/**
 * The text keeps size 44 whatever its length, so one character suits it; two full-width ones would
 * already span the circle's 88 units.
 */
export const round = (colours: Colours, text: string) =>
  drawing(
    96,
    96,
    shaded(colours, fill => `<circle cx="48" cy="48" r="44" fill="${fill}"/>`) + label(text, 48, 64, 44, '#fff'),
  )

/**
 * The width isn't measured from the text. Three full-width characters of size 25 take 75 of the
 * default 96 units, while four need 100 and so a larger `width`.
 */
export const badge = (text: string, colours: Colours, width = 96) =>
  drawing(
    width,
    44,
    shaded(colours, fill => `<rect width="${width}" height="44" rx="12" fill="${fill}"/>`, 'x2="1"') +
      label(text, width / 2, 31, 25, '#fff'),
  )

/** The picture for an empty list or page. */
export const nothing = (glyph: Glyph) =>
  drawing(
    400,
    300,
    '<ellipse cx="200" cy="262" rx="150" ry="16" fill="#f0f1f4"/>' +
      '<path d="M62 196a26 26 0 0 1 8-51 38 38 0 0 1 72-10 30 30 0 0 1 26 61Z" fill="#f5f6f8"/>' +
      '<path d="M262 128a18 18 0 0 1 4-36 28 28 0 0 1 53-6 21 21 0 0 1 15 42Z" fill="#f5f6f8"/>' +
      shaded(
        ['#ffffff', '#ffe9e1'],
        fill =>
          `<rect x="128" y="72" width="144" height="176" rx="24" fill="${fill}" stroke="#ffd5c7" stroke-width="3" transform="rotate(-5 200 160)"/>`,
        downwards,
      ) +
      `<g transform="rotate(-5 200 160)">${sign(glyph, '#ff9d80', 84, 158, 98, { weight: 1.5 })}<path d="M160 206h80M160 224h48" stroke="#ffd9cc" stroke-width="8" stroke-linecap="round"/></g>` +
      sign('sparkle', '#ffb59f', 26, 292, 168, { fill: '#ffd9cc' }) +
      sign('sparkle', '#ffc9b8', 18, 96, 92, { fill: '#ffe4da' }),
  )

/** Takes the place of a picture of goods, a store or a service area. */
export const placeholder = (glyph: Glyph, width = 400, height = 400) => {
  // The shorter side sets the size, so the sign also fits a very flat or narrow picture. For 400
  // by 400 it is 136, and the offsets below become (400 - 136) / 2 = 132, which centres it.
  const size = Math.min(width, height) * 0.34
  return drawing(
    width,
    height,
    shaded(['#f7f8fa', '#eceef2'], fill => `<rect width="${width}" height="${height}" fill="${fill}"/>`) +
      sign(glyph, '#c6cad3', size, (width - size) / 2, (height - size) / 2, { weight: 1.4 }),
  )
}
