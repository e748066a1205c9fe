/*
 * Runs the page stack without mounting it, with empty screens for three routes. The relaunch
 * before each test leaves the home page alone on the stack.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { goBack, jump, pageUrl, push, relaunch, stack, startStack } from '.'

const routes = ['pages/home/index', 'pagesExtras/login/privacyApp', 'pagesLz/search/middle'] as const
const screen = async () => ({ default: {} })
startStack(Object.fromEntries(routes.map(route => [route, screen])), () => {})

const opened = () => stack.map(({ route }) => route)

beforeEach(() => relaunch(`/${routes[0]}`))

test('a double tap opens one page, and a tap a second later the next', () => {
  vi.useFakeTimers()
  for (const route of routes.slice(1)) jump(`/${route}`)
  expect(opened()).toEqual(routes.slice(0, 2))
  vi.advanceTimersByTime(1000)
  jump(`/${routes[2]}`)
  expect(opened()).toEqual(routes)
  // The lock of the last `jump` stays taken, as its fake timer never runs. The next tests open
  // pages with `push`, which has no lock.
  vi.useRealTimers()
})

test('a double tap on the back arrow closes one page', async () => {
  vi.useFakeTimers()
  for (const route of routes.slice(1)) await push(`/${route}`)
  goBack()
  vi.advanceTimersByTime(300)
  goBack()
  expect(opened()).toEqual(routes.slice(0, 2))
  // Now 800 ms after the first tap, its lock of 500 ms is gone.
  vi.advanceTimersByTime(500)
  goBack()
  expect(opened()).toEqual(routes.slice(0, 1))
  vi.useRealTimers()
})

test('a session token in an address stays out of the browser’s history and of error texts', async () => {
  const path = pageUrl('pagesLz/search/middle', { keyword: '100% & 充电' })
  const withSession = `${path}&appToken=secret&token=secret`
  await push(pageUrl('pagesExtras/login/privacyApp', { path: withSession }))
  expect(stack.at(-1)!.query).toEqual({ path: withSession })
  // History changes wait in a queue, so the address follows the page later.
  await vi.waitFor(() => expect(location.hash).toBe(`#${pageUrl('pagesExtras/login/privacyApp', { path })}`))

  // `startStack` got no screen for this route. The anchored pattern fails if the query gets into
  // the message.
  await expect(push(pageUrl('pagesLz/info/index', { appToken: 'secret' } as never))).rejects.toThrow(
    /^pagesLz\/info\/index: unbuilt$/,
  )
})
