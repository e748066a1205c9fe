/*
 * Checks that a text stays editable on its page after the session has ended, but that the emptied
 * storage isn't filled again.
 */
import { expect, test } from 'vitest'
import { forgetBelongings, getStorage } from '@/platform/storage'
import { endSession } from '@/store'
import { keptOf } from './kept'

test('what a member types into a chat after their session has ended isn’t kept on the phone', () => {
  const text = keptOf<string>('chatTexts', 'shop', '')
  text.value = '在吗'
  expect(getStorage('chatTexts')).toEqual({ shop: '在吗' })
  endSession()
  forgetBelongings('member')
  // keptOf took its session at the start, so this changes only the value on the page.
  text.value = '在吗？'
  expect(text.value).toBe('在吗？')
  expect(getStorage('chatTexts')).toBeUndefined()
})
