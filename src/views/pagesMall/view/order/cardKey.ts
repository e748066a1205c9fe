/** Hides a card's secret key except for its first and last four characters; of a short key, more is hidden. */
export function maskKey(cardKey: string | number): string {
  const key = String(cardKey)
  const ends = key.length > 8 ? 4 : 0
  return key.slice(0, ends || (key.length > 4 ? 2 : 0)) + '****' + (ends ? key.slice(-ends) : '')
}
