/*
 * Mounts the page stack with two screens that read `rows`, and makes them throw by setting it to a
 * string, which has no `map`. The tests share the mounted app and the mocks, so each sets `rows`
 * before it relaunches and clears the mock whose calls it counts.
 */
import { createApp, defineComponent, h, ref } from 'vue'
import { expect, test, vi } from 'vitest'
import { onLoad, onUnload, PageStack, relaunch, startStack } from '.'

const rows = ref<unknown>()
const [loaded, left, reported] = [vi.fn(), vi.fn(), vi.fn()]

const draw = () => (rows.value as string[]).map(text => h('li', text))
/**
 * Calls the slot in its own render, so an error in `draw` arises below the screen, and a change of
 * `rows` draws again.
 */
const Part = defineComponent({
  setup:
    (_, { slots }) =>
    () =>
      h('ul', slots.default!()),
})
const screen = (start: () => () => ReturnType<typeof h>) => async () => ({
  default: defineComponent(() => {
    onLoad(loaded)
    onUnload(left)
    return start()
  }),
})

const drawn = 'pages/home/index'
const setUp = 'pages/map/appMap'
startStack(
  {
    [drawn]: screen(() => () => h(Part, draw)),
    [setUp]: screen(() => {
      // Runs once in setup, so a later change of `rows` doesn't reach this screen.
      const list = draw()
      return () => h('ul', list)
    }),
  },
  () => {},
)

const host = document.body.appendChild(document.createElement('div'))
const app = createApp(PageStack)
app.config.errorHandler = reported
app.mount(host)
const shows = (text: string) => vi.waitFor(() => expect(host.textContent).toContain(text))

test.each([
  ['drawn', drawn],
  ['set up', setUp],
])('a member can load a page again that has failed while it was %s', async (_, route) => {
  rows.value = 'no list'
  await relaunch(`/${route}`)
  await shows('重新加载')
  expect(reported).toHaveBeenCalled()

  rows.value = ['a row']
  loaded.mockClear()
  host.querySelector<HTMLElement>('.page__content button')!.click()
  await shows('a row')
  expect(loaded).toHaveBeenCalledOnce()
})

test('a page that fails after it was shown ends its work as if the member had left it', async () => {
  rows.value = ['a row']
  await relaunch(`/${drawn}`)
  await shows('a row')
  // The relaunch may have unloaded the page of the test before.
  left.mockClear()
  rows.value = 'no list'
  await shows('重新加载')
  expect(left).toHaveBeenCalledOnce()
})
