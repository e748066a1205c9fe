/** Shown in the last cell as long as the plate has no eighth character. */
export const NEW_ENERGY = '新能源'

const provinces = [...'京津沪渝冀豫云辽黑湘皖鲁新苏浙赣鄂桂甘晋蒙陕吉闽贵粤青藏川宁琼使无']
const characters = [...'1234567890QWERTYUP港澳ASDFGHJKL警ZXCVBNM学领']
const charactersWithO = [...'1234567890QWERTYUOP港ASDFGHJKL澳ZXCVBNM学领']

/** The keys for the cell under the cursor. `withO`: plates may have an O in their second cell. */
export const keysFor = (cursor: number, withO = false): string[] =>
  cursor ? (withO ? charactersWithO : characters) : provinces

const SECOND = 1
const SEVENTH = 6
const LAST = 7

const isSpecial = (key: string) => /[港澳警学领]/.test(key)

/** What has been typed so far, and the cell that the next key fills. */
export interface Typing {
  cells: string[]
  cursor: number
}

export const plateCells = (plate = ''): string[] =>
  Array.from({ length: 8 }, (_, cell) => plate[cell] ?? (cell === LAST ? NEW_ENERGY : ''))

export const plateText = (cells: string[]): string => cells.filter(cell => cell !== NEW_ENERGY).join('')

/** Whether the cells hold a whole plate number, or none at all. */
export const isWhole = (cells: string[]): boolean => !plateText(cells) || !cells.slice(0, LAST).includes('')

export function firstEmpty(cells: string[]): number {
  const empty = cells.indexOf('')
  return empty < 0 ? LAST : empty
}

/** Whether a key fits the cell under the cursor. `digitSecond`: the second cell takes digits as well as letters. */
export function fits(key: string, cursor: number, digitSecond = false): boolean {
  if (key === 'O') return cursor === SECOND
  if (cursor === SEVENTH) return true
  return !isSpecial(key) && (cursor !== SECOND || digitSecond || /[A-Z]/.test(key))
}

const put = (cells: string[], at: number, text: string) => cells.map((cell, index) => (index === at ? text : cell))

export const typed = ({ cells, cursor }: Typing, key: string): Typing => ({
  cells: put(cells, cursor, key),
  cursor: isSpecial(key) ? cursor : Math.min(cursor + 1, LAST),
})

export const erased = ({ cells, cursor }: Typing): Typing =>
  cursor ? { cells: put(cells, cursor, cursor === LAST ? NEW_ENERGY : ''), cursor: cursor - 1 } : { cells, cursor }
