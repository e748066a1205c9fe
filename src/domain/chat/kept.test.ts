import { expect, test } from 'vitest'
import { forgetBelongings, getStorage } from '@/platform/storage'
import { endSession } from '@/store'
import { keptOf } from './kept'

test('what is typed into a chat after the end of the session shows, and is kept for nobody', () => {
  const text = keptOf<string>('chatTexts', 'shop', '')
  text.value = '在吗'
  expect(getStorage('chatTexts')).toEqual({ shop: '在吗' })
  endSession()
  forgetBelongings('member')
  text.value = '在吗？'
  expect(text.value).toBe('在吗？')
  expect(getStorage('chatTexts')).toBeUndefined()
})
