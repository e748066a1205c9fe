/*
 * Checks how messages from the back end are merged into those already shown, and which of them
 * count as new replies. The helpers build messages through `readMessage`, so the tests cover its
 * conversions too, such as an id given as a number or as text.
 */
import { expect, test } from 'vitest'
import { merge, newReplies, readMessage } from './messages'

const at = (second: number) => `2025-06-01 12:00:${String(second).padStart(2, '0')}`
const message = (id: number | string, second: number, fields: object = {}) =>
  readMessage({ id, type: 2, content: `${id}`, createTime: at(second), ...fields } as object)
const own = (id: number | string, second: number, fields: object = {}) => message(id, second, { type: 1, ...fields })

const ids = (list: { id: string }[]) => list.map(({ id }) => id).join()

test('each message to or from the customer service shows only once, in the order of time', () => {
  const shown = [message(8, 8), own(9, 9), message(10, 9)]
  // A page of older messages, newest first. New messages have shifted it, so it repeats 8 and 9.
  expect(ids(merge(shown, [own(9, 9), message('8', 8), own(7, 7), message(6, 6)]))).toBe('6,7,8,9,10')
  // 11 ties with 9 and 10 in time, so the id decides. 12 has no time and therefore goes last.
  expect(ids(merge(shown, [message(11, 9), message(12, 0, { createTime: undefined })]))).toBe('8,9,10,11,12')
})

test('a message that was read never shows as unread again', () => {
  const read = merge([own(1, 1)], [own(1, 1, { isRead: '1' })])
  expect(read[0]!.isRead).toBe(true)
  expect(merge(read, [own(1, 1, { isRead: 0 })])[0]!.isRead).toBe(true)
})

test('a message that the member has just sent doesn’t show twice when the back end lists it', () => {
  // Without an id, `readMessage` takes the current time in milliseconds, which marks the message
  // as not yet numbered by the back end.
  const echo = () => ({ ...readMessage({ content: '好' }), own: true })
  const [first, second] = [echo(), { ...echo(), id: '1760000000001' }]
  // Message 5 replaces just one of the two equal echoes. Message 4 has the same text but isn't the
  // member's own, so it replaces neither.
  const listed = [own(5, 5, { content: '好', isRead: true }), message(4, 4, { content: '好' })]
  const merged = merge([message(4, 4, { content: '好' }), first, second], listed)
  expect(ids(merged)).toBe(`4,5,${second.id}`)
  expect(merged[1]).toMatchObject({ time: at(5), isRead: true })
})

test('a reply counts as new even if the member has written something since then', () => {
  const shown = [message(20, 20), own(25, 25)]
  // 21 came in the same second as 20 and is newer only by its id.
  const listed = [message(3, 3), message(20, 20), message(21, 20), own(22, 22), message(23, 23)]
  expect(ids(newReplies(shown, listed))).toBe('21,23')
  // With no reply shown yet, every listed reply counts as new.
  expect(ids(newReplies([own(25, 25)], listed))).toBe('3,20,21,23')
})
