import { expect, test, vi } from 'vitest'
import { ask, back, redirect, relaunch, startStack, topPage } from '.'

const screen = async () => ({ default: {} })
const routes = ['pages/home/index', 'pagesLz/servicearea/serviceareaList', 'pagesLz/servicearea/collection'] as const
startStack(Object.fromEntries(routes.map(route => [route, screen])), () => {})

test.each([
  ['answers', () => topPage.value!.settle!('chosen'), 'chosen'],
  ['is left', back, undefined],
])('a page that another one has put in its place %s', async (_, end, result) => {
  vi.useFakeTimers()
  await relaunch(`/${routes[0]}`)
  const answer = ask(routes[1])
  await redirect(`/${routes[2]}`)
  end()
  expect(await answer).toBe(result)
  vi.runOnlyPendingTimers()
})
