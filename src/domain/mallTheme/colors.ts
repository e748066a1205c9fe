/** Writes a colour of three or six hexadecimal digits as rgb or, with an alpha, as rgba; nothing for any other text. */
export function set16ToRgb(color: string, alpha?: number): string | undefined {
  const digits = color.replace(/^#(.)(.)(.)$/, '#$1$1$2$2$3$3')
  const parts = /^#([\da-f]{2})([\da-f]{2})([\da-f]{2})$/i.exec(digits)
  if (!parts) return undefined
  const rgb = parts.slice(1).map(part => parseInt(part, 16))
  return alpha === undefined ? `rgb(${rgb.join()})` : `rgba(${[...rgb, alpha].join()})`
}

/** Gives a main colour with an opacity of 10 %. */
export function haloOf(color: string): string | undefined {
  if (!color.includes('rgb')) return set16ToRgb(color, 0.1)
  const rgb = color.match(/[\d.]+/g)?.slice(0, 3) ?? []
  return `rgba(${[...rgb, 0.1].join()})`
}
