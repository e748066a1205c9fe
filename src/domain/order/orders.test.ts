/*
 * Checks how records from the back end become what pages show: goods and stores of a food order,
 * price and time of a voucher order, the amount of a member order, and the paging of lists. The
 * records are deliberately uneven, with numbers as texts, absent fields and broken JSON, because
 * the readers must turn all of these into usable values without throwing.
 */
import { expect, test } from 'vitest'
import type { ApiResponse, FoodOrderRecord, MemberOrder, OrderPage, Sent, VoucherOrderRecord } from '@/types'
import { memberOrderAmount, orderRows, readFoodOrder, readVoucherOrder, voucherRows } from '.'

const food = (record: Sent<FoodOrderRecord>) => readFoodOrder(record as FoodOrderRecord)
const voucher = (record: Sent<VoucherOrderRecord>) => readVoucherOrder(record as VoucherOrderRecord)

// The last column is the sum of the quantities, not the number of lines: "2" counts as 2 and a
// line without a quantity as 0, so the first row gives 2.
test.each([
  ['a list', '[{"goodsName":"抓饭","number":"2"},{"goodsName":"馕"}]', ['抓饭', '馕'], 2],
  ['a single goods', '{"goodsName":"抓饭","number":3}', ['抓饭'], 3],
  ['a broken text', '[{"goodsName":"抓', [], 0],
  ['null', 'null', [], 0],
  ['no goods', '[null, "抓饭"]', [], 0],
  ['nothing', undefined, [], 0],
])('an order shows its goods, or none if its record is broken: %s', (_, goodsInfo, names, count) => {
  const { goods, totalCount } = food({ goodsInfo })
  expect([goods.map(({ goodsName }) => goodsName), totalCount]).toEqual([names, count])
})

// Store ids are compared as texts, so "7" and 7 form one group, which takes the name A from the
// order. An order without goods still yields its own store with an empty list.
test.each([
  ['[{"id":1,"storeId":"7"},{"id":2,"storeId":8,"storeName":"B"},{"id":3,"storeId":7}]', { A: [1, 3], B: [2] }],
  ['[{"id":1},{"id":2}]', { A: [1, 2] }],
  ['[]', { A: [] }],
])('an order from several stores lists the goods of each store: %s', (goodsInfo, expected) => {
  const { stores } = food({ storeId: 7, storeName: 'A', goodsInfo })
  expect(Object.fromEntries(stores.map(({ name, goods }) => [name, goods.map(({ id }) => id)]))).toEqual(expected)
})

// Status 2 counts only together with a delivery code, while status 3 doesn't count even with one.
// Without a status the result is false.
test.each([
  [{ status: '1' }, true],
  [{ status: 2, deliveryCode: '6210' }, true],
  [{ status: 2 }, false],
  [{ status: 3, deliveryCode: '6210' }, false],
  [{}, false],
])('an order of food says whether it can be fetched: %j, %s', (record, expected) => {
  expect(food(record).isToCollect).toBe(expected)
})

test('an order of vouchers shows its price in yuan, points or both, and when it was paid or refunded', () => {
  expect(voucher({ orderno: 'a', status: '4', name: '灰枣', count: '2', cashPrice: 9 })).toMatchObject({
    orderNo: 'a',
    state: 4,
    name: '灰枣',
    count: 2,
    price: '￥9',
  })
  // `payStatus` takes precedence over `status`, which gave the state above. In state 5 the time is
  // that of the refund, in state 2 that of the payment. A missing count reads as 1.
  const refunded = { payStatus: 5, status: 1, payTime: '09:00', refundTime: '10:00' }
  expect(voucher(refunded)).toMatchObject({ state: 5, time: '10:00', count: 1, price: '￥0' })
  expect(voucher({ ...refunded, payStatus: 2 }).time).toBe('09:00')
  // A total of 0 drops the yuan part of the price, so only the points remain.
  expect(voucher({ pointsPrice: 1200, totalMoney: 0 }).price).toBe('1200积分')
  expect(voucher({ pointsPrice: 500, totalMoney: '9.90' }).price).toBe('500积分+￥9.90')
})

// "0.00" is a truthy text, so the balance must be compared as a number before `payMoney` takes its
// place. The amount itself comes back as it was sent, text or number.
test.each<[Sent<MemberOrder>, unknown]>([
  [{ balance: '200.00', payMoney: '0.00' }, '200.00'],
  [{ balance: '0.00', payMoney: '25.00' }, '25.00'],
  [{ payMoney: 25 }, 25],
])('an order shows what the member has paid for it: %j shows %s', (order, amount) => {
  expect(memberOrderAmount(order as MemberOrder)).toBe(amount)
})

const two = [{}, {}]

// The request is for page 2 with 2 rows a page. A total of 5 therefore makes 3 pages, and more
// follow. One row is fewer than the limit, which ends a list of vouchers even though 9 pages are
// reported, while `orderRows` still passes on the 9.
test.each<[string, object, number, number, boolean]>([
  ['a page of several', { data: { records: two, pages: 3 } }, 2, 3, true],
  ['the last page', { data: { records: two, pages: '2' } }, 2, 2, false],
  ['a page that is not full, with which only vouchers end', { data: { records: [{}], pages: 9 } }, 1, 9, false],
  ['a list with its total', { data: { list: two, total: 5 } }, 2, 3, true],
  ['an answer without data', { records: two, pages: 3 }, 2, 3, true],
  ['no pages', { data: { pages: 0 } }, 0, 0, false],
])('a list of orders knows whether more pages follow: %s', (_, sent, count, pages, more) => {
  const answer = sent as ApiResponse<OrderPage<object>>
  const request = { page: 2, limit: 2 }
  const rows = Array(count).fill({})
  expect(orderRows(answer, request, row => row)).toEqual({ rows, pages })
  expect(voucherRows(answer, request, row => row)).toEqual({ rows, more })
})
