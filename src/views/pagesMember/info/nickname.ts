const pictographs = [
  /[\uD83C-\uD83E][\uDC00-\uDFFF][\u200D\uFE0F]?/,
  /[\d*#]\uFE0F\u20E3|[\d#]\u20E3/,
  /[\u203C-\u3299]\uFE0F\u200D?/,
  /[\u2122-\u2B55\u303D\u3030\u00A9\u00AE]/,
]
const pictograph = new RegExp(pictographs.map(({ source }) => source).join('|'), 'g')

/** A nickname without the little pictures that keyboards offer. */
export const withoutPictographs = (nickname: string): string => nickname.replace(pictograph, '')
