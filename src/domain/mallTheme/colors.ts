import { rgbOf } from '@/utils/colours'

/** Gives a colour with another opacity; nothing for a text that is no colour. */
export function set16ToRgb(color: string, alpha: number): string | undefined {
  const rgb = rgbOf(color)
  return rgb && `rgba(${[...rgb, alpha].join()})`
}
