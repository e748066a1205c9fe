/*
 * Walks through the app's screens, whose routes come from the .vue files on disk, so a new view is
 * covered without being listed here. visitAll changes the address inside one running app and
 * gathers what is wrong with each screen: uncaught errors, unreadable texts, cut-off content,
 * lacking pictures and surplus titles. The tests repeat this walk as a member, as a visitor and
 * with answers spoilt in three ways, and expect an empty list.
 */
import { readdirSync } from 'node:fs'
import { expect, member, test, type App } from './app'

const views = new URL('../src/views/', import.meta.url)
const routes = readdirSync(views, { recursive: true, encoding: 'utf8' })
  .filter(file => file.endsWith('.vue') && !file.includes('components'))
  .map(file => file.replaceAll('\\', '/').replace('.vue', ''))
  // These lead on to another page, or back when there is no such product.
  .filter(
    route =>
      !/redirect|transition|pagesLz\/map\/appMap|pagesShop\/login|pagesMall\/view\/product\/detail/.test(route) &&
      !/tradeSuccess|(writeoff|verify|codepay|receivePayment)\/success/.test(route),
  )

const query = new URLSearchParams({
  code: 'G30-12B',
  id: '24',
  serviceId: 'G30-12B',
  stationId: '24',
  keyword: '充电',
  url: 'http://localhost/page',
  lat: '43.8',
  lng: '87.6',
  name: '三坪',
  type: '1',
})
/** These pages need the id of a store, which is a higher number. */
const ofStores = /pagesShop\/(periphery|menu)/

/** Opens every screen inside one running app and gives what went wrong uncaught. */
async function visitAll(app: App, search = '', rule: { fail?: true; gaps?: true; numbers?: true } = {}) {
  // Problems are collected instead of thrown, so that one run names all the screens that have any.
  const errors: string[] = []
  let visited = ''
  // Reads visited when the error occurs, so an error is put down to the route that is open at that
  // moment.
  app.page.on('pageerror', error => errors.push(`${visited}: ${error.stack ?? error}`))
  for (const route of routes) {
    visited = route
    // Changing only the hash keeps the app running, so whatever one screen leaves behind is still
    // there for the next.
    await app.page.evaluate(
      hash => (location.hash = hash),
      `/${route}${search && ofStores.test(route) ? '?id=2421' : search}`,
    )
    // What only members may see sends a visitor to the login page.
    const shown = [route, 'pagesExtras/login/account'].map(name => `[data-route="${name}"]:not([inert])`).join()
    await expect(app.page.locator(shown).locator('.page__content > :not(.page__waiting)').first()).toBeAttached()
    await app.page.waitForTimeout(150)
    const names = await app.screen.locator('[aria-label]').evaluateAll(all => all.map(one => one.ariaLabel))
    // The dots stop at line breaks, so only the line at fault is reported: from “三坪” and “约NaN公里”
    // on two lines, it takes the second.
    const [unread] = /.*(undefined|NaN|\[object|\$\{).*/.exec([await app.screen.innerText(), ...names].join('\n')) ?? []
    if (unread) errors.push(`${visited} reads "${unread}"`)
    // Only a body that can't scroll counts. With 900 px of content in 560 px, the last 340 px are
    // out of reach.
    const hidden = await app.screen
      .locator('.page__body')
      .evaluate(body => (getComputedStyle(body).overflowY === 'hidden' ? body.scrollHeight - body.clientHeight : 0))
    if (hidden) errors.push(`${visited} hides its last ${hidden} px, since it doesn't scroll`)
    if (await app.excessWidth()) errors.push(`${visited} is wider than the screen`)
    const missing = await app.screen
      .locator('img')
      .evaluateAll(all =>
        (all as HTMLImageElement[]).filter(one => one.complete && !one.naturalWidth).map(one => one.src),
      )
    // A picture that has finished loading but has no width couldn't be shown. While requests fail,
    // that is expected.
    if (!rule.fail && missing.length) errors.push(`${visited} lacks the pictures ${missing.join()}`)
    // This picture stands in for one without an address. Answers with gaps or numbers lack some addresses.
    const standIns = await app.screen.locator('img[src$="/nologo.png"]').count()
    if (!Object.keys(rule).length && standIns) errors.push(`${visited} doesn't know ${standIns} of its pictures`)
    const titles = await app.screen.getByRole('heading', { level: 1, includeHidden: true }).count()
    if (titles > 1) errors.push(`${visited} has ${titles} titles`)
  }
  return errors
}

test.describe('every screen opens without an uncaught error', () => {
  test.setTimeout(180_000)

  test('for a member, with values in the address', async ({ app }) => {
    await app.page.setViewportSize({ width: 390, height: 560 })
    await app.openAs(member)
    await expect(app.screen).toHaveAttribute('data-route', 'pages/home/index')
    expect(await visitAll(app, `?${query}`)).toEqual([])
  })

  test('for a visitor, without values in the address', async ({ app }) => {
    await app.open()
    await expect(app.screen).toHaveAttribute('data-route', 'pages/home/index')
    expect(await visitAll(app)).toEqual([])
  })

  for (const [name, rule] of [
    ['while every request fails', { fail: true }],
    ['while lists and records are missing in every answer', { gaps: true }],
    ['while answers have numbers in place of texts and lists', { numbers: true }],
  ] as const)
    test(name, async ({ app }) => {
      await app.openAs(member)
      await expect(app.screen).toHaveAttribute('data-route', 'pages/home/index')
      // Set only after the home page is open, so the app starts with good answers and meets the
      // bad ones on the way.
      await app.sandbox.rule({ path: '*', ...rule })
      expect(await visitAll(app, `?${query}`, rule)).toEqual([])
    })
})
