/*
 * Checks that the invoice title and address given with a deposit are found again among the saved
 * ones when the rest is paid. The order holds them only as text, so `readOrdered` must match them
 * exactly or give nothing.
 */
import { expect, test } from 'vitest'
import { numeric } from '@/utils/values'
import { readOrdered } from './balance'

const titles = [
  { invoiceId: 1, invoiceTitle: '林晓路' },
  { invoiceId: 2, companyName: '林晓路 工作室', invoiceContent: numeric(2) },
]

// A bare title takes the first content listed for it: 1 as a rule, but 2 where `invoiceContent` is
// 2.
test.each([
  ['林晓路 商品类别', [1, 2]],
  ['林晓路', [1, 1]],
  ['林晓路 工作室 商品明细', [2, 1]],
  ['林晓路 工作室', [2, 2]],
  ['林晓', []],
  [undefined, []],
])('a member who pays the rest after a deposit gets the same invoice title as before: "%s"', (invoiceTitle, found) => {
  const { invoice } = readOrdered({ invoice: { invoiceTitle } }, [], titles)
  expect(invoice ? [invoice.invoiceId, invoice.content] : []).toEqual(found)
})

test('a member who pays the rest after a deposit gets exactly the same address as before', () => {
  const address = {
    memberName: '林晓路',
    dealMobile: '13800000001',
    addressAll: '昌吉市',
    detailAddress: '人民路 1 号',
  }
  const order = {
    receiverName: '林晓路',
    receiverMobile: '13800000001',
    receiverAreaInfo: '昌吉市',
    receiverAddress: '人民路 1 号',
  }
  // Differs only in its area, and comes first in the list below.
  const moved = { ...address, addressId: 1, addressAll: '乌鲁木齐市' }
  expect(readOrdered(order, [moved], []).addressId).toBeUndefined()
  expect(readOrdered(order, [moved, { ...address, addressId: 2 }], []).addressId).toBe(2)
})
