/** Gives the red, green and blue of a colour, however it is written. */
export function rgbOf(colour: string): number[] | undefined {
  const pen = colour.startsWith('#') ? undefined : document.createElement('canvas').getContext('2d')
  if (pen) pen.fillStyle = colour
  const text = pen ? String(pen.fillStyle) : colour
  if (text.startsWith('rgb'))
    return text
      .match(/[\d.]+/g)
      ?.slice(0, 3)
      .map(Number)
  const digits = text.replace(/^#(.)(.)(.).?$/, '#$1$1$2$2$3$3')
  const parts = /^#([\da-f]{2})([\da-f]{2})([\da-f]{2})/i.exec(digits)
  return parts?.slice(1).map(part => parseInt(part, 16))
}

/** How far red, green and blue can be from the lightness between them. */
const room = (lightness: number) => Math.min(lightness, 255 - lightness)

/**
 * Takes some of a colour's lightness, so that it can be read on white. Hue and saturation stay. `color-mix` would do the
 * same, but phones know it only since 2023.
 */
export function darker(colour: string, share = 0.31): string {
  const rgb = rgbOf(colour)
  if (!rgb) return colour
  const light = (Math.min(...rgb) + Math.max(...rgb)) / 2
  const dark = light * (1 - share)
  return `rgb(${rgb.map(part => Math.round(dark + ((part - light) * room(dark)) / (room(light) || 1))).join()})`
}
