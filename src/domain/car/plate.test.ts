/*
 * Types and erases plate numbers through the pure functions of `plate`, passing the `Typing` that
 * each key returns on to the next key. Further tables check which keys are offered for a cell and
 * when a plate counts as whole. The cursor is compared as well as the text, because some keys
 * change just one of them.
 */
import { expect, test } from 'vitest'
import { erased, firstEmpty, fits, isWhole, keysFor, plateCells, plateText, typed, type Typing } from './plate'

const DELETE = '<'

/** Types `keys` one after the other, starting in the first empty cell of `plate`. */
function type(keys: string, plate = ''): Typing {
  const cells = plateCells(plate)
  return [...keys].reduce((typing, key) => (key === DELETE ? erased(typing) : typed(typing, key)), {
    cells,
    cursor: firstEmpty(cells),
  })
}

// After 新A6T8 the cursor is in the empty cell 5. The first delete therefore only moves it to 4,
// and the second one empties the 8 and moves it to 3.
test.each([
  ['seven characters', '新A6T829', '', '新A6T829', 7],
  ['eight characters', '新AD12345', '', '新AD12345', 7],
  ['a key after the last cell', '新AD123456', '', '新AD12346', 7],
  ['a full plate goes on at its last cell', 'F', '新AD12345', '新AD1234F', 7],
  ['a special character is replaced by the next one', '新A6T82港学', '', '新A6T82学', 6],
  ['the first delete leaves the empty cell', '新A6T8<', '', '新A6T8', 4],
  ['the second delete empties the last character', '新A6T8<<', '', '新A6T', 3],
  ['the last cell is free again', '新AD12345<', '', '新AD1234', 6],
  ['a delete in the first cell changes nothing more', '新<<<', '', '新', 0],
])('a member can type and correct a car plate: %s', (_, keys, plate, text, cursor) => {
  const typing = type(keys, plate)
  expect([plateText(typing.cells), typing.cursor]).toEqual([text, cursor])
})

const digits = '1234567890'
const letters = 'QWERTYUPASDFGHJKLZXCVBNM'

test.each([
  [1, false, false, letters],
  [1, true, false, digits + letters],
  [1, true, true, `${digits + letters}O`],
  [2, false, true, digits + letters],
  [6, false, false, `${digits + letters}港澳警学领`],
  [6, true, true, `${digits + letters}港澳学领`],
  [7, false, false, digits + letters],
])(
  'the keyboard offers only characters that fit a car plate: cell %i, digits in the second %s, O %s',
  (cursor, digitSecond, withO, expected) => {
    // Both functions are needed: `keysFor` picks the layout and `fits` drops what the cell can't
    // take. The layout with O has no 警, so that key is missing for cell 6 there.
    const keys = keysFor(cursor, withO).filter(key => fits(key, cursor, digitSecond))
    expect(keys.sort()).toEqual([...expected].sort())
  },
)

test.each([
  ['', true],
  ['新A6T82', false],
  ['新A6T829', true],
  ['新AD12345', true],
])('a car plate must be complete or empty: "%s" is accepted: %s', (plate, whole) =>
  expect(isWhole(plateCells(plate))).toBe(whole),
)

test('a car plate with a character missing in the middle doesn’t count as complete', () => {
  // Erasing at cursor 3 removes the 1 and leaves seven characters, as many as a whole plate may
  // have. Only the empty cell shows that one is missing.
  const { cells } = erased({ cells: plateCells('新AD12345'), cursor: 3 })
  expect(isWhole(cells)).toBe(false)
})
