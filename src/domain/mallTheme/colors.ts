import { rgbOf } from '@/utils/colours'

/** Writes a colour as rgb or, with an alpha, as rgba; gives nothing for a text that is no colour. */
export function set16ToRgb(color: string, alpha?: number): string | undefined {
  const rgb = rgbOf(color)
  return rgb && (alpha === undefined ? `rgb(${rgb.join()})` : `rgba(${[...rgb, alpha].join()})`)
}
