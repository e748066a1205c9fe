/*
 * Checks which characters of a nickname survive, such as plain digits but not those in keycap
 * emoji.
 */
import { expect, test } from 'vitest'
import { withoutPictographs } from './nickname'

test.each([
  ['林间小路 2|a', '林间小路 2|a'],
  ['路😀人👨‍👩‍👧', '路人'],
  ['1️⃣号#⃣', '号'],
  ['❤️晴☀天©', '晴天'],
])('a nickname keeps its text and loses its emoji: %s', (typed, kept) => expect(withoutPictographs(typed)).toBe(kept))
