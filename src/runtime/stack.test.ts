/*
 * Drives the page stack without drawing any screens, to check that an answer survives a redirect
 * and that `show` hooks run on return to the foreground. Both tests share one stack, so each
 * begins with `relaunch`.
 */
import { expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { ask, back, redirect, relaunch, startStack, topPage } from '.'

const screen = async () => ({ default: {} })
const routes = ['pages/home/index', 'pagesLz/servicearea/serviceareaList', 'pagesLz/servicearea/collection'] as const
startStack(Object.fromEntries(routes.map(route => [route, screen])), () => {})

test.each([
  ['answers', () => topPage.value!.settle!('chosen'), 'chosen'],
  ['is left', back, undefined],
])(
  'a page also gets its answer from a page that has replaced the one it opened, once that %s',
  async (_, end, result) => {
    vi.useFakeTimers()
    await relaunch(`/${routes[0]}`)
    const answer = ask(routes[1])
    await redirect(`/${routes[2]}`)
    end()
    expect(await answer).toBe(result)
    // Ends any 260 ms slide still held by the fake clock, so no page stays marked as entering or
    // leaving.
    vi.runOnlyPendingTimers()
  },
)

test('a page that opens while the app is in the background learns when the member is back', async () => {
  const look = (state: string) => {
    vi.spyOn(document, 'visibilityState', 'get').mockReturnValue(state as DocumentVisibilityState)
    document.dispatchEvent(new Event('visibilitychange'))
    // The stack's foreground watcher runs in Vue's next flush, not during the event, so callers
    // must await this.
    return nextTick()
  }
  const shown = vi.fn()
  await look('hidden')
  await relaunch(`/${routes[0]}`)
  topPage.value!.on('show', shown)
  topPage.value!.load()
  expect(shown).toHaveBeenCalledTimes(1)
  await look('visible')
  expect(shown).toHaveBeenCalledTimes(2)
})
