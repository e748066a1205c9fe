/*
 * Runs `usePagedList` against a back end that the test controls, to check which pages are
 * requested and which answers count. `onPage` sets up the list on a page, and `backEnd` records
 * every request in `calls`, where the test settles them in any order. The index in `calls` is thus
 * the order of the requests, not the number of a page. With `manual`, the test itself asks for
 * rows; without it, the events and the scroll position of `page` do.
 */
import { expect, test } from 'vitest'
import { createApp, effectScope, nextTick, ref } from 'vue'
import type { Rows } from '@/api/answers'
import { pageKey } from '@/runtime'
import { Page } from '@/runtime/page'
import { usePagedList, type PageRequest } from './usePagedList'

/** A back end whose answers come when the test lets them. */
function backEnd() {
  const calls: (PageRequest & {
    answer: (rows: Rows<number>) => Promise<void>
    fail: (error?: unknown) => Promise<void>
  })[] = []
  const load = (page: PageRequest) =>
    new Promise<Rows<number>>((resolve, reject) => {
      // A timer runs only after the pending promise callbacks, so the list has dealt with the
      // answer before the test goes on.
      const settled = () => new Promise<void>(resolve => setTimeout(resolve))
      calls.push({
        ...page,
        answer: async rows => (resolve(rows), await settled()),
        fail: async error => (reject(error), await settled()),
      })
    })
  return { calls, load }
}

function onPage(...options: Parameters<typeof usePagedList<number>>) {
  const page = new Page('pagesLz/integral/index', {})
  const app = createApp({}).provide(pageKey, page)
  // The list looks up its page by injection and needs a scope for its watchers, hence both
  // wrappers. `page.load()` has to come after, when the list has registered its hooks.
  const list = effectScope().run(() => app.runWithContext(() => usePagedList(...options)))!
  page.load()
  return { page, list }
}

test('a member who scrolls down a list gets page after page until the last', async () => {
  const { calls, load } = backEnd()
  const { list } = onPage(load, { manual: true })
  void list.more()
  // `loading` is true from the start, so `more` does nothing before the first `reload`.
  expect(calls).toHaveLength(0)
  void list.reload()
  await calls[0]!.answer({ rows: [1, 2], pages: 2 })
  void list.more()
  // The second call finds the status `loading` and sends nothing.
  void list.more()
  expect(calls.map(call => call.page)).toEqual([1, 2])
  await calls[1]!.answer({ rows: [3], pages: 2 })
  void list.more()
  expect(calls).toHaveLength(2)
  expect(list.tableList).toEqual([1, 2, 3])
  expect(list.frame).toMatchObject({ loading: false, loadStatus: 'nomore', count: 3 })
})

test('if none of a page’s rows are to be shown, the next page loads at once', async () => {
  const { calls, load } = backEnd()
  const { list } = onPage(load, { manual: true, keep: row => row > 1 })
  void list.reload()
  await calls[0]!.answer({ rows: [1], pages: 3 })
  // The only row was left out, but 1 < 3 pages, so page 2 is already requested and `loading` stays
  // true.
  expect(list.frame).toMatchObject({ loading: true, count: 0 })
  await calls[1]!.answer({ rows: [1, 2], pages: 3 })
  expect(list.tableList).toEqual([2])
  expect(list.frame).toMatchObject({ loading: false, loadStatus: 'loadmore' })
  void list.more()
  // A page without rows ends the list, even though the back end claims nine pages.
  await calls[2]!.answer({ rows: [], pages: 9 })
  expect(list.frame.loadStatus).toBe('nomore')
})

// In the second case `keep` drops every row. The repetition is still noticed, because the list
// compares the ids of all rows sent, not just of those shown.
test.each([[[1, 2]], [[]]])(
  'if the back end sends the same rows for every page, the list ends: it shows %j',
  async shown => {
    const { calls, load } = backEnd()
    const { list } = onPage(load, { manual: true, keep: row => shown.includes(row) })
    void list.reload()
    await calls[0]!.answer({ rows: [1, 2], more: true })
    void list.more()
    await calls[1]!.answer({ rows: [1, 2], more: true })
    expect(list.tableList).toEqual(shown)
    expect(list.frame.loadStatus).toBe('nomore')
  },
)

test('a list that has arrived stays, even if another request for it fails', async () => {
  const { calls, load } = backEnd()
  const { list } = onPage(load, { manual: true })
  void list.reload()
  void list.frame.onRetry()
  void list.frame.onRetry()
  // This is the newest of three requests, so its failure is shown. It carries no message, hence
  // the general text.
  await calls[2]!.fail()
  expect(list.frame).toMatchObject({ loading: false, count: 0, failure: '加载失败，请检查网络' })
  void list.frame.onRetry()
  // An answer to the first request counts although a fourth is under way: the list is still empty
  // and the member's choice hasn't changed.
  await calls[0]!.answer({ rows: [1], pages: 2 })
  expect(list.frame).toMatchObject({ loading: false, count: 1, failure: '' })
  // The list no longer waits for the fourth request, so page 2 goes out as the fifth, `calls[4]`.
  void list.more()
  await calls[4]!.answer({ rows: [2], pages: 2 })
  await calls[3]!.fail()
  expect(list.tableList).toEqual([1, 2])
  expect(list.frame.failure).toBe('')
})

test('a list stays as it is when a refresh fails', async () => {
  const { calls, load } = backEnd()
  const { list } = onPage(load, { manual: true })
  void list.reload()
  await calls[0]!.answer({ rows: [1], pages: 2 })
  void list.refresh()
  await calls[1]!.fail()
  expect(list.tableList).toEqual([1])
  void list.more()
  expect(calls[2]!.page).toBe(2)
  await calls[2]!.answer({ rows: [2], pages: 2 })
  void list.refresh()
  await calls[3]!.fail()
  // Page 2 was the last. The failed refresh leaves the status at `nomore`, so no fifth request
  // follows.
  void list.more()
  expect(calls).toHaveLength(4)
})

test('during a refresh, the old rows of a list stay until the new ones have arrived', async () => {
  const { calls, load } = backEnd()
  const { list } = onPage(load, { manual: true, idOf: row => row })
  void list.reload()
  await calls[0]!.answer({ rows: [1, 2], pages: 3 })
  void list.more()
  await calls[1]!.answer({ rows: [3, 4], pages: 3 })
  void list.refresh()
  // Ignored, since the refresh is still loading rows anew.
  void list.more()
  await calls[2]!.answer({ rows: [5, 1], pages: 3 })
  // Row 2 has left page 1 and the new page 2 isn't here yet, so it is missing for a moment.
  expect(list.tableList).toEqual([5, 1, 3, 4])
  await calls[3]!.answer({ rows: [2, 3], pages: 3 })
  expect(list.tableList).toEqual([5, 1, 2, 3])
  void list.more()
  expect(calls[4]!.page).toBe(3)
  void list.refresh()
  await calls[5]!.answer({ rows: [3], pages: 3 })
  // Row 3 now belongs to page 1 and is taken out of the old page 2, which leaves 2 there.
  expect(list.tableList).toEqual([3, 2])
  await calls[6]!.answer({ rows: [], pages: 1 })
  expect(list.tableList).toEqual([3])
  expect(list.frame.loadStatus).toBe('nomore')
})

test('a row that has moved to the next page shows only once', async () => {
  const { calls, load } = backEnd()
  const { list } = onPage(load, { manual: true })
  void list.reload()
  await calls[0]!.answer({ rows: [1, 2], pages: 3 })
  void list.more()
  await calls[1]!.answer({ rows: [2, 3], pages: 3 })
  // The later page keeps row 2, and the first shrinks to row 1.
  expect(list.tableList).toEqual([1, 2, 3])
})

test('a list that is refreshed while out of view loads only when the member sees it again', async () => {
  const { calls, load } = backEnd()
  const isActive = ref(true)
  const { list } = onPage(load, { active: () => isActive.value })
  await calls[0]!.answer({ rows: [1], pages: 1 })
  isActive.value = false
  await nextTick()
  // Out of view, a refresh only marks the pages as old.
  await list.refresh()
  expect(calls).toHaveLength(1)
  // Only the first return sends a request. Answering `calls[1]` again has no effect on a settled
  // promise and just gives the list time.
  for (const active of [true, false, true]) {
    isActive.value = active
    await nextTick()
    await calls[1]!.answer({ rows: [2], pages: 1 })
    expect(calls).toHaveLength(2)
  }
  expect(list.tableList).toEqual([2])
})

test('a member who scrolls down during a refresh keeps their place in the list', async () => {
  const { calls, load } = backEnd()
  const { page, list } = onPage(load)
  await calls[0]!.answer({ rows: [1, 2], pages: 3 })
  void list.more()
  await calls[1]!.answer({ rows: [3, 4], pages: 3 })
  page.run('pullDownRefresh')
  // The member scrolls before the answer comes. Of two pages, 1000 / 2000 × 2 puts the top of the
  // screen at the start of page 2, so that page is loaded anew next.
  Object.assign(page, { scrollTop: 1000, height: 2000 })
  await calls[2]!.answer({ rows: [0, 1], pages: 3 })
  expect(list.tableList).toEqual([0, 1, 3, 4])
  await calls[3]!.answer({ rows: [2, 3], pages: 3 })
  expect(list.tableList).toEqual([0, 1, 2, 3])

  page.scrollTop = 0
  page.run('pullDownRefresh')
  await calls[4]!.answer({ rows: [0, 1], pages: 3 })
  // At the top, the new page replaces the whole list. No old second page is left to renew.
  expect(list.tableList).toEqual([0, 1])
  expect(calls).toHaveLength(5)
})

test('a list shows no rows that belong to an earlier choice of the member', async () => {
  const { calls, load } = backEnd()
  const { list } = onPage(load, { manual: true })
  void list.reload()
  void list.reload()
  void list.refresh()
  void list.refresh()
  // Dropped, because the second `reload` made a new choice.
  await calls[0]!.answer({ rows: [1], pages: 1 })
  expect(list.frame).toMatchObject({ loading: true, count: 0 })
  // Counts although `calls[3]` is newer: both refreshes belong to the current choice, and the list
  // is empty.
  await calls[2]!.answer({ rows: [3], pages: 1 })
  expect(list.tableList).toEqual([3])
  // Same choice, but the list has rows by now, so only the newest request may change it.
  await calls[1]!.answer({ rows: [2], pages: 1 })
  expect(list.tableList).toEqual([3])
  await calls[3]!.answer({ rows: [], pages: 1 })
  expect(list.tableList).toEqual([])
  expect(list.frame).toMatchObject({ loading: false, loadStatus: 'nomore' })
})

test('a late answer never replaces a newer list', async () => {
  const { calls, load } = backEnd()
  const { list } = onPage(load, { manual: true })
  void list.reload()
  void list.reload()
  await calls[1]!.answer({ rows: [2], pages: 3 })
  await calls[0]!.answer({ rows: [1], pages: 1 })
  expect(list.tableList).toEqual([2])
  void list.more()
  void list.reload()
  await calls[3]!.answer({ rows: [4], pages: 1 })
  // This page 2 belongs to the list before the `reload` and must not be added to the new one.
  await calls[2]!.answer({ rows: [3], pages: 3 })
  expect(list.tableList).toEqual([4])
  expect(list.frame.loadStatus).toBe('nomore')
})

test('a member can try again when a list fails to load', async () => {
  const { calls, load } = backEnd()
  const { list } = onPage(load, { manual: true })
  void list.reload()
  await calls[0]!.fail({ msg: '系统繁忙' })
  expect(list.frame).toMatchObject({ loading: false, count: 0, failure: '系统繁忙' })
  // After a failed first load `more` does nothing; only a retry or a reload starts again.
  void list.more()
  expect(calls).toHaveLength(1)
  void list.frame.onRetry()
  await calls[1]!.answer({ rows: [1], pages: 2 })
  void list.more()
  await calls[2]!.fail()
  expect(list.tableList).toEqual([1])
  // With rows on screen, a retry asks for the failed page again and doesn't start from page 1.
  void list.frame.onRetry()
  expect(calls[3]!.page).toBe(2)
  await calls[3]!.answer({ rows: [], pages: 2 })
  expect(list.tableList).toEqual([1])
})
