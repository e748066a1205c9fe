import { pictureUrl } from '@/utils/pictures'

/** A configured icon is a picture, or the name of a glyph in an icon font that the app lacks: `glyph` stands for those. */
export const configuredIcon = (icon: string | undefined, glyph: string): string =>
  icon && /[./]/.test(icon) ? pictureUrl(icon) : glyph
