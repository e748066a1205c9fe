/*
 * Checks which fields name the orders in a request and which page follows, with one table row for
 * each kind of orders.
 */
import { expect, test } from 'vitest'
import { applications } from './applications'

/**
 * What kinds 1, 2 and 4 have in common. Kind 2 adds dates without their times, and kind 4 has an
 * empty list because its query holds no `orders`.
 */
const byNumber = { issend: 2, start: '', end: '', orderids: '["A1","A2"]' }
const orders = '["A1","A2"]'

test.each([
  [1, { orders }, byNumber, '/pagesInvoice/success?id=7&urlNo=1'],
  [
    2,
    { orders, start: '2026-06-23 00:00:00', end: '2026-12-23 23:59:59' },
    { ...byNumber, start: '2026-06-23', end: '2026-12-23' },
    '/pagesInvoice/success?id=7&urlNo=2',
  ],
  [3, { orders, ids: '[5,6]' }, { rateNo: 'T9', ids: [5, 6] }, '/pagesInvoice/success?id=7&urlNo=3'],
  [4, { orderno: 'A1' }, { ...byNumber, orderNo: 'A1', orderids: '[]' }, '/pagesMember/paidment/detail?orderno=7'],
])('an application for an invoice names its orders, and then leads on: kind %i, %j', (urlNo, query, about, next) => {
  const application = applications[urlNo]!
  expect(application.about(query, 'T9')).toEqual(about)
  expect(application.next(7 as never)).toBe(next)
})
