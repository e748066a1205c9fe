/*
 * Checks that `rpx` wraps plain numbers and rpx lengths in `calc`, while px parts stay.
 */
import { expect, it } from 'vitest'
import { rpx } from './lengths'

it('lengths that the back end sends are scaled to the width of the phone', () => {
  expect([24, '24', '24rpx', '12px 4rpx'].map(rpx)).toEqual([
    'calc(var(--rpx) * 24)',
    'calc(var(--rpx) * 24)',
    'calc(var(--rpx) * 24)',
    '12px calc(var(--rpx) * 4)',
  ])
})
