/*
 * Checks `readCardOnSale` and `readGiftCard` with tables of partial records, in which numbers come
 * both as numbers and as text. The first two tables cover a card on sale: its price texts, its
 * discount and its purchase limits. The last two cover a card or gift in one of the member's
 * lists: its stamp, what can be done with it and its amount. The list matters as much as the
 * record, since the same status can allow different things in different lists.
 */
import { expect, test } from 'vitest'
import type { BuyableGiftCard, GiftRecord, Sent, UserGiftCard } from '@/types'
import { ENDED, INCOMING, OUTGOING, readCardOnSale, readGiftCard, USABLE } from '.'

/**
 * The cast lets each case give just the fields it is about; the others stay undefined.
 */
const onSale = (card: Sent<BuyableGiftCard>) => readCardOnSale(card as BuyableGiftCard)

// An `issueAmount` of 0 still counts as a value, so that card reads 面值0元, while a `cashPrice` of 0
// counts as missing and the price falls back to the face value of 20. A discount needs a cash
// price and a card sold for money alone: 30 - 25 = 5 with `buyLimit` 5, but 0 with 2 or 3.
test.each<[card: Sent<BuyableGiftCard>, value: string, price: string, discount: number]>([
  [{ issueAmount: 100, cashPrice: '90.00', buyLimit: 1 }, '面值100元', '¥90', 10],
  [{ issueAmount: '', faceValue: '45.50' }, '面值45.5元', '¥45.5', 0],
  [{ issueAmount: 0, faceValue: 20, cashPrice: 0 }, '面值0元', '¥20', 0],
  [{ issueAmount: 20, faceValue: '20.00', cashPrice: '0.00' }, '面值20元', '¥20', 0],
  [{ issueAmount: 30, cashPrice: 25, buyLimit: '5' }, '面值30元', '¥25', 5],
  [{ issueAmount: 30, cashPrice: 25, buyLimit: '2', pointsPrice: '900' }, '面值30元', '900积分', 0],
  [{ issueAmount: 30, cashPrice: 25, buyLimit: 2 }, '面值30元', '0积分', 0],
  [
    { issueAmount: 30, cashPrice: 25, buyLimit: 3, mixPointsPrice: 500, mixCashPrice: 9.9 },
    '面值30元',
    '500积分+¥9.9',
    0,
  ],
])('a gift card on sale shows what it is worth and what it costs: %j', (card, value, price, discount) => {
  expect(onSale(card)).toMatchObject({ value, price, discount })
})

const end = '已达购买上限，暂不可购买'
// An empty remainder means no limit, whereas 0 blocks the purchase. With a `perPersonLimit` of 0
// the line about the limit per person is left out, yet a remainder of 0 still blocks. A total of
// -1 is shown as 0.
test.each<[card: Sent<BuyableGiftCard>, canBuy: boolean, limits: string[]]>([
  [{ remainPerPersonCount: '' }, true, []],
  [{ perPersonLimit: 2, remainPerPersonCount: 1 }, true, ['每人限购2张，还可购1张']],
  [{ perPersonLimit: 0, remainPerPersonCount: 3 }, true, []],
  [{ perPersonLimit: 0, remainPerPersonCount: 0 }, false, [end]],
  [{ remainPerPersonCount: 2, remainTotalCount: '0' }, false, ['该卡还可购买0张', end]],
  [{ remainTotalCount: -1 }, false, ['该卡还可购买0张', end]],
])('a member can buy a gift card until a limit is reached: %j', (card, canBuy, limits) => {
  expect(onSale(card)).toMatchObject({ canBuy, limits })
})

/**
 * The expected lists below must keep this order, because `filter` gives the names in the order of
 * this array.
 */
const all = ['canBind', 'canGive', 'canUse', 'canAnswer', 'canTakeBack'] as const
// Where two stamps could apply, one wins: an expired card that is also disabled shows `expired`,
// but a used-up card that is disabled shows `disabledIcon`. Disabling takes away every action.
test.each<[record: Sent<UserGiftCard & GiftRecord>, list: number, stamp: string | undefined, can: string[]]>([
  [{ cardStatus: 1, bindStatus: 1, canGift: true }, USABLE, undefined, ['canBind', 'canGive', 'canUse']],
  [{ bindStatus: 1, canGift: true, isGifted: true, enableStatus: '1' }, USABLE, undefined, ['canBind', 'canUse']],
  [{ bindStatus: 2, canGift: true }, USABLE, undefined, ['canUse']],
  [{ bindStatus: 1, canGift: '0' }, USABLE, undefined, ['canBind', 'canUse']],
  [{ bindStatus: 1, canGift: true, enableStatus: '0' }, USABLE, 'disabledIcon', []],
  [{ cardStatus: '2', enableStatus: 0 }, ENDED, 'expired', []],
  [{ cardStatus: 3, enableStatus: 0 }, ENDED, 'disabledIcon', []],
  [{ cardStatus: 3 }, ENDED, 'used', []],
  [{ giftStatus: 1 }, INCOMING, undefined, ['canAnswer']],
  [{ giftStatus: 4 }, INCOMING, 'revoke', []],
  [{ giftStatus: 1 }, OUTGOING, 'gived', ['canTakeBack']],
  [{ giftStatus: '2' }, OUTGOING, 'gived', []],
  [{ giftStatus: 3 }, OUTGOING, 'rejectedIcon', []],
])('a gift card offers only what its owner can still do with it: %j in list %i', (record, list, stamp, can) => {
  const card = readGiftCard(record as UserGiftCard & GiftRecord, list)
  // Compares just the file name without its ending, so the folder or host in front of it doesn't
  // matter.
  expect(card.stamp?.match(/(\w+)\.png$/)?.[1]).toBe(stamp)
  expect(all.filter(name => card[name])).toEqual(can)
})

// For a gift, a balance of 0 gives way to `giftAmount`. On a usable card 0 is a real balance and
// stays 0; there, only an empty balance gives way.
test.each<[record: Sent<UserGiftCard & GiftRecord>, list: number, amount: number]>([
  [{ balance: 0, giftAmount: 50 }, INCOMING, 50],
  [{ balance: '', giftAmount: '50' }, OUTGOING, 50],
  [{ balance: 20, giftAmount: 50 }, OUTGOING, 20],
  [{ balance: 0, giftAmount: 50 }, USABLE, 0],
  [{ balance: '', giftAmount: 50 }, USABLE, 50],
])('a gift card shows the amount that is left on it or was given away: %j in list %i', (record, list, amount) => {
  expect(readGiftCard(record as UserGiftCard & GiftRecord, list).amount).toBe(amount)
})
