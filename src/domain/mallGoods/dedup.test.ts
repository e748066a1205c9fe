/*
 * Checks that the entries of one promoted product merge into a single row, while an entry without
 * a promotion stays a row of its own.
 */
import { expect, test } from 'vitest'
import type { DecoGoods } from '@/types'
import { dedupPromotionGoods } from './dedup'

test('goods with several promotions show only once, at the lowest price', () => {
  const promoted = (goodsId: number, promotionPrice: number | string, name: string) => ({
    ...{ goodsId, promotionPrice, name },
    isPromotion: true,
  })
  const list = [
    promoted(1, 12, 'a'),
    { goodsId: 1, name: 'b' },
    promoted(1, 9.9, 'c'),
    promoted(1, '9.9', 'd'),
    promoted(2, '9.9', 'e'),
    promoted(2, 9.9, 'f'),
  ] as unknown as DecoGoods[]
  // 9.9 and '9.9' tie, so the earlier entry c wins over d. As text they're one price, so e gets
  // false.
  expect(dedupPromotionGoods(list).map(({ name, _priceFrom }) => [name, _priceFrom])).toEqual([
    ['c', true],
    ['b', false],
    ['e', false],
  ])
})
