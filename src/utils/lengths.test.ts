import { expect, it } from 'vitest'
import { rpx } from './lengths'

it('reads lengths that arrive as data', () => {
  expect([24, '24', '24rpx', '12px 4rpx'].map(rpx)).toEqual([
    'calc(var(--rpx) * 24)',
    'calc(var(--rpx) * 24)',
    'calc(var(--rpx) * 24)',
    '12px calc(var(--rpx) * 4)',
  ])
})
