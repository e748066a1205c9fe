import type { Window } from 'happy-dom'
import { beforeEach, expect, it, vi } from 'vitest'
import { openMiniProgram, openOutside } from '.'

const frame = () => document.querySelector('iframe')!

beforeEach(() => {
  const { settings } = (window as unknown as Window).happyDOM
  settings.fetch.interceptor = { beforeAsyncRequest: async ({ window }) => new window.Response('') }
  vi.spyOn(HTMLIFrameElement.prototype, 'contentWindow', 'get').mockReturnValue(window)
})

// The last two have no scheme, so `new URL` throws. The others can be parsed, but their schemes
// aren't in `apps`.
it.each(['javascript:alert(1)', 'data:text/html,x', 'file:///etc/hosts', 'intent://x', '/pages/home/index', ''])(
  'the app refuses to open addresses of dangerous or unknown kinds: "%s"',
  async url => {
    const open = vi.spyOn(window, 'open')
    await expect(openOutside(url)).rejects.toThrow()
    expect(open).not.toHaveBeenCalled()
    expect(frame()).toBeNull()
  },
)

it('only the page that stands in for a mini program can tell the app how it has ended', async () => {
  const settled = vi.fn()
  const opened = openMiniProgram({ appId: 'wx-1' }).then(() => settled('opened'), settled)
  // The frame appears only after its component has been imported, which may take a while.
  await vi.waitUntil(frame, 15_000)
  const { origin, searchParams } = new URL(frame().src)
  // The id and the host come from the frame's own address. Each message below then spoils just one
  // part of a valid answer.
  const right = { source: window, origin, data: { outside: searchParams.get('outside'), outcome: 'fail' } }
  const say = (message: object) => window.dispatchEvent(new MessageEvent('message', { ...right, ...message }))

  say({ source: null })
  say({ origin: 'https://example.com' })
  say({ data: { ...right.data, outside: '1' } })
  say({ data: { ...right.data, outcome: 'other' } })
  // Gives a wrongly accepted message time to reach `settled`; without this pause the next check
  // would pass too early.
  await new Promise(resolve => setTimeout(resolve))
  expect(settled).not.toHaveBeenCalled()

  say({})
  await opened
  expect(settled).toHaveBeenCalledWith(new Error('miniProgram: fail'))
})
