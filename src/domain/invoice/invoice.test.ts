/*
 * Checks the texts for invoice states, the rules for titles, tax numbers and document links, and
 * the polling of a record that can still change. The first tests compare plain results; the last
 * one mounts a small Vue app on a page and moves fake time forward.
 */
import { expect, test, vi } from 'vitest'
import { createApp } from 'vue'
import { pageKey } from '@/runtime'
import { Page } from '@/runtime/page'
import type { InvoiceRecord, Sent } from '@/types'
import { documentUrl, invoiceState, isLive, taxNumberFault, titleFault, useFollowedRecord } from '.'

// For `style` 1, status 2 says nothing alone: `conditions` picks the text, and without it the text
// is empty. The last column is what `isLive` gives once `actives` is 1.
test.each<[Sent<InvoiceRecord>, string, boolean]>([
  [{ style: 1, status: 0 }, '开票中(最多3工作日内开具)', true],
  [{ style: '1', status: '2', conditions: '0' }, '开票成功', true],
  [{ style: 1, status: 2, conditions: -1 }, '冲红中', true],
  [{ style: 1, status: 2 }, '', true],
  [{ style: 1, status: 4 }, '已作废', false],
  [{ style: 2, status: 2, conditions: -1 }, '全部成功', false],
  [{ style: 2, status: 4 }, '待审核', false],
  [{ style: 2, status: 7 }, '待审核', true],
  [{ style: 2 }, '-', true],
])('a member reads how far their invoice is: %j reads "%s"', (record, text, followed) => {
  expect(invoiceState(record as InvoiceRecord).text).toBe(text)
  expect(isLive({ ...record, actives: 1 } as never)).toBe(followed)
  // Without `actives`, no record counts as live, whatever its status.
  expect(isLive(record as InvoiceRecord)).toBe(false)
})

test.each([
  ['', '请输入发票抬头'],
  ['天山（新疆）《好物》 Co.〇-<1>', undefined],
  ['天山#1', '不能输入特殊字符、且最多50个字符'],
])('an invoice title is refused if it is empty or has special characters: "%s"', (title, fault) =>
  expect(titleFault(title)).toBe(fault),
)

// The first number has 14 characters, one too few, and the second has 15. The third has 18, so its
// hyphen is what gets it refused.
test.each([
  ['91650100MA78A2', '发票税号只支持15-20位'],
  ['91650100MA78A2B', undefined],
  ['91650100MA78A2-36X', '发票税号不能含有特殊字符，请检查'],
])('a tax number is refused if it is too short or has special characters: "%s"', (number, fault) =>
  expect(taxNumberFault(number)).toBe(fault),
)

// A web address inside another scheme doesn't count, and "https" within a path doesn't keep the
// prefix from being added.
test.each([
  ['http://files.example.com/1.pdf', 'http://files.example.com/1.pdf'],
  ['files.example.com:8443/https/1.pdf', 'https://files.example.com:8443/https/1.pdf'],
  ['javascript:alert("https://files.example.com")', undefined],
  ['tel:10086', undefined],
  ['', undefined],
  [undefined, undefined],
])('an invoice’s document opens only from a web address: %s', (link, url) => expect(documentUrl(link)).toBe(url))

test('the page of an invoice that isn’t issued yet looks for news every five seconds', async () => {
  vi.useFakeTimers()
  const page = new Page('pagesInvoice/detail', {})
  const load = vi.fn(async () => 'waiting')
  // `useFollowedRecord` has to run within a component's setup, and `pageKey` hands it the page
  // whose events the test triggers.
  createApp({ setup: () => void useFollowedRecord(load, state => state === 'waiting'), render: () => null })
    .provide(pageKey, page)
    .mount(document.createElement('div'))
  page.show()
  page.load()
  // Counts just the requests made during the given time, since earlier calls are cleared first.
  const asked = async (ms: number) => {
    load.mockClear()
    await vi.advanceTimersByTimeAsync(ms)
    return load.mock.calls.length
  }
  expect(await asked(4999)).toBe(0)
  expect(await asked(1)).toBe(1)
  // One failed request doesn't end the polling: 10 seconds still bring two requests, the failed
  // one included.
  load.mockRejectedValueOnce({})
  expect(await asked(10_000)).toBe(2)
  page.hide()
  expect(await asked(10_000)).toBe(0)
  // The answer "issued" is final, so polling doesn't resume although the page is visible again.
  load.mockResolvedValueOnce('issued')
  page.show()
  expect(await asked(20_000)).toBe(0)
  vi.useRealTimers()
})
