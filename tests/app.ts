import {
  test as base,
  type Browser,
  type BrowserContext,
  expect,
  type Locator,
  type Page,
  type Request,
} from '@playwright/test'
import { startSandbox } from '../sandbox'
import type { Filled } from '../src/utils/lists'

interface Rule {
  path: string
  fail?: true | { code?: number | string; msg?: string; data?: object; times?: number }
  /** Answers with `null` in the fields that may be absent. */
  gaps?: true
  /** Answers with numbers in place of texts and lists. */
  numbers?: true
  status?: number
  delay?: number
  /** The request gets lost. */
  drop?: true
  /** The work is done, but its answer gets lost. */
  lose?: true
  /**
   * The connection breaks at once, and the server does the work only when the test says `sandbox.finish()`:
   *
   *     await sandbox.rule({ path: 'userCardPayCouponBag', late: true, times: 1 })
   *     // Tap, and wait until the page tells that it has looked and found nothing.
   *     await sandbox.finish()
   */
  late?: true
  times?: number
}

interface Sent {
  path: string
  headers: Record<string, string>
  data: Record<string, unknown>
}

class Sandbox {
  constructor(
    readonly url: string,
    readonly close: () => Promise<void>,
  ) {}

  private async post<T>(command: string, data: object = {}): Promise<T> {
    const answer = await fetch(`${this.url}/sandbox/${command}`, {
      method: 'POST',
      headers: { 'content-type': 'application/json' },
      body: JSON.stringify(data),
    })
    return answer.json() as Promise<T>
  }

  /** Lets the answers of a path fail, come late, not at all or get lost. */
  rule = (rule: Rule) => this.post('control', rule)
  /** Does the work of all requests that were `late`; fails when there is none. */
  finish = () => this.post('finish')
  reset = () => this.post('reset')
  do = <T>(action: string, data: object = {}) => this.post<T>('do', { action, ...data })
  /** What a member does on another phone. */
  async elsewhere(path: string, data: object) {
    const headers = { 'content-type': 'application/json', token: await this.do<string>('login') }
    await fetch(`${this.url}/api/${path}`, { method: 'POST', headers, body: JSON.stringify(data) })
  }
  /** What the app has sent to a path since the last reset. Typed as never empty, since tests read the first request. */
  requests = (path: string) => this.post<Filled<Sent>>('requests', { path })
}

/** A photo to choose, as small as there can be. */
export const photo = (name = 'photo.png') => ({
  name,
  mimeType: 'image/png',
  buffer: Buffer.from(
    'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==',
    'base64',
  ),
})

/** The pictures of a kind, such as "goods" or "store", without those that stand in for missing ones. */
export const pictures = (place: Locator, kind = '') => place.locator(`img[src*="/pictures/${kind}"]`)

/** The picture of goods, which the sandbox names after them. */
export const picture = ({ screen }: App, name: string) =>
  pictures(screen, `goods/${encodeURIComponent(name)}.svg`).first()

/** The pictures that the app shows in place of missing ones. */
export const standIns = (place: Locator) =>
  place.locator(['nologo', 'bitmap', 'storeLogo', 'category'].map(name => `img[src$="/${name}.png"]`).join())

/** Requests whose answers may still change the page. */
const isAsked = (request: Request) =>
  ['fetch', 'xhr', 'script'].includes(request.resourceType()) && !request.url().includes('socket.io')

export class App {
  private readonly underWay = new Set<Request>()

  constructor(
    readonly page: Page,
    readonly sandbox: Sandbox,
  ) {
    page.on('request', request => isAsked(request) && this.underWay.add(request))
    for (const end of ['requestfinished', 'requestfailed'] as const)
      page.on(end as 'requestfinished', request => this.underWay.delete(request))
  }

  /** The page in view, without the pages below it. */
  get screen() {
    return this.page.locator('section.page:not([inert])')
  }

  async open(path = '', { consent = true } = {}) {
    if (consent) await this.page.addInitScript(() => self === top && localStorage.setItem('agreeAppYSUS', 'true'))
    await this.page.goto(`${this.sandbox.url}/#${path}`)
  }

  /** Starts the app with a member logged in. */
  async openAs(phone: string, path = '') {
    const token = await this.sandbox.do<string>('login', { phone })
    await this.page.addInitScript(value => {
      if (self === top && !localStorage.getItem('tuqiData'))
        localStorage.setItem('tuqiData', JSON.stringify({ vuex_token: value }))
    }, token)
    await this.open(path)
  }

  /**
   * Waits until all requests have their answers, also requests that follow from an answer, and the page shows them. Never
   * ends while the test holds one back.
   */
  async answers() {
    await expect(async () => {
      for (let look = 0; look < 2; look++) {
        await this.page.evaluate(() => new Promise(done => requestAnimationFrame(() => requestAnimationFrame(done))))
        expect([...this.underWay].map(request => request.url())).toEqual([])
      }
    }).toPass()
  }

  /** Lets a second pass in the page, and waits for all that follows. Then a test can tell that nothing has happened. */
  async aSecondLater() {
    await this.answers()
    await this.page.clock.runFor(1000)
    await this.answers()
  }

  /** Waits for something that the app shows only after a long wait of its own, which the page's clock shortens. */
  async sitOut(shown: Locator) {
    await expect(async () => {
      await this.page.clock.runFor(1000)
      await expect(shown).toBeVisible({ timeout: 250 })
    }).toPass({ intervals: [0], timeout: 15_000 })
  }

  /** Holds back the answers of a path until the test calls the returned function. */
  async hold(path: string | RegExp, times?: number): Promise<() => void> {
    let release!: () => void
    const released = new Promise<void>(resolve => (release = resolve))
    await this.page.route(
      url => (typeof path === 'string' ? url.pathname.endsWith(path) : path.test(url.pathname)),
      async route => {
        const response = await route.fetch().catch(() => undefined)
        await released
        await (response ? route.fulfill({ response }) : route.abort()).catch(() => {})
      },
      { times },
    )
    return release
  }

  /** Holds back the requests to a path: the back end gets them once the test calls the returned function. */
  async holdRequests(path: string): Promise<() => void> {
    let release!: () => void
    const released = new Promise<void>(resolve => (release = resolve))
    await this.page.route(
      url => url.pathname.endsWith(path),
      async route => {
        await released
        await route.continue()
      },
    )
    return release
  }

  /** Answers a path with a web page, or with an empty text, as a gateway does while a back end restarts. */
  async breakGateway(path: string, times?: number, body = '<h1>Back in a moment</h1>') {
    await this.page.route(
      url => url.pathname.endsWith(path),
      route => route.fulfill({ contentType: 'text/html', body }),
      { times },
    )
  }

  /** Puts a finger on a place of the screen, and moves it in eight steps. */
  private async drag(x: number, y: number, { right = 0, down = 0 }) {
    const touches = await this.page.context().newCDPSession(this.page)
    const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: { x: number; y: number }[]) =>
      touches.send('Input.dispatchTouchEvent', { type, touchPoints })
    await touch('touchStart', { x, y })
    for (let step = 1; step <= 8; step++) await touch('touchMove', { x: x + step * right, y: y + step * down })
    await touch('touchEnd')
  }

  /** Pushes a row to the left with a finger, until its buttons show. */
  async swipeAside(row: Locator) {
    const { x, y, width } = (await row.boundingBox())!
    await this.drag(x + width - 40, y + 20, { right: -20 })
  }

  pullDown = () => this.drag(200, 200, { down: 25 })

  /** Opens wheels with a button and turns them to these rows, which may be out of sight at first. */
  async turnWheels(button: string | RegExp, ...rows: string[]) {
    await this.screen.getByRole('button', { name: button }).first().click()
    const wheels = this.page.getByRole('dialog')
    for (const row of rows) await wheels.getByText(row, { exact: true }).dispatchEvent('click')
    await wheels.getByRole('button', { name: '确认', exact: true }).click()
  }

  /** From the next page load on, writes the address of each link that the app follows, such as "tel:…", into the title. */
  noteLinks = () =>
    this.page.addInitScript(() => {
      HTMLAnchorElement.prototype.click = function () {
        document.title = this.href
      }
    })

  /** Chooses how a visit to another app ends, and waits until the member is back. */
  async outside(outcome: string) {
    await this.page.frameLocator('iframe').getByRole('button', { name: outcome, exact: true }).click()
    await this.page.locator('iframe').waitFor({ state: 'detached' })
  }

  /** Puts another app in front, and then this one again. */
  async lookAway(meanwhile?: () => Promise<unknown>) {
    for (const state of ['hidden', 'visible']) {
      await this.page.evaluate(value => {
        Object.defineProperty(document, 'visibilityState', { value, configurable: true })
        document.dispatchEvent(new Event('visibilitychange'))
      }, state)
      await this.page.evaluate(() => new Promise(requestAnimationFrame))
      if (state === 'hidden') await meanwhile?.()
    }
  }

  route = () => this.screen.getAttribute('data-route')

  /** The text that was copied last. */
  async copied() {
    await this.page.context().grantPermissions(['clipboard-read'])
    return this.page.evaluate(() => navigator.clipboard.readText())
  }

  /** By how much the page is wider than the screen. */
  excessWidth = () => this.screen.locator('.page__body').evaluate(body => body.scrollWidth - body.clientWidth)
}

/** A time of this day in China, which the back ends go by, such as `todayAt('12:00')`. */
export const todayAt = (time: string) =>
  `${new Date(Date.now() + 8 * 3_600_000).toISOString().slice(0, 10)}T${time}:00+08:00`

export const member = '13800000001'
export const colleague = '13800000002'

/** Calls `watch` with each phone of a test: its own, and those that it opens itself. Gives a function that ends this. */
function watchPhones(browser: Browser, own: BrowserContext, watch: (phone: BrowserContext) => void): () => void {
  watch(own)
  browser.on('context', watch)
  return () => void browser.off('context', watch)
}

type Action = (this: Locator, ...options: unknown[]) => Promise<void>

interface Fixtures {
  app: App
  /**
   * For a second after a tap has opened a page, the app opens no other. So that tests needn't wait, the first click or
   * key on a locator after that moves the page's clock on by a second. For a tap that comes too early on purpose, there
   * is `page.touchscreen`.
   */
  clicksInTime: void
  /** Hosts outside the sandbox that a test opens on purpose. */
  otherHosts: string[]
  /** Fails a test if a page sends a request to any other host. */
  asksNobodyElse: void
}

export const test = base.extend<Fixtures, { build: string; sandbox: Sandbox }>({
  build: [process.env.BUILD ?? 'dist', { scope: 'worker', option: true }],
  otherHosts: [[], { option: true }],
  asksNobodyElse: [
    async ({ browser, context, sandbox, otherHosts }, use) => {
      const known = ['', new URL(sandbox.url).host, ...otherHosts]
      const strangers: string[] = []
      const note = (asked: { url: () => string }) => {
        const host = new URL(asked.url()).host.replace('127.0.0.1', 'localhost')
        if (!known.includes(host)) strangers.push(asked.url())
      }
      const stop = watchPhones(browser, context, phone => {
        phone.on('request', note).on('page', page => void page.on('websocket', note))
      })
      await use()
      stop()
      expect(strangers, 'addresses outside the sandbox').toEqual([])
    },
    { auto: true },
  ],
  clicksInTime: [
    async ({ browser, context, page }, use) => {
      /** Pages with something new in view since the last click. */
      const opened = new Set<Page>()
      const stop = watchPhones(browser, context, phone => {
        void phone.clock.install()
        phone.on('framenavigated', frame => void opened.add(frame.page()))
      })
      const locators = Object.getPrototypeOf(page.locator('html')) as Record<string, Action>
      const actions = ['click', 'dblclick', 'dispatchEvent', 'press'].map(name => [name, locators[name]!] as const)
      for (const [name, act] of actions)
        locators[name] = async function (...options) {
          // The page with this element may still have to open.
          await this.waitFor({ state: name === 'dispatchEvent' ? 'attached' : 'visible' })
          if (opened.delete(this.page())) await this.page().clock.fastForward(1000)
          await act.apply(this, options)
        }
      await use()
      Object.assign(locators, Object.fromEntries(actions))
      stop()
    },
    { auto: true },
  ],
  sandbox: [
    async ({ build }, use) => {
      const { url, close } = await startSandbox({ app: build })
      await use(new Sandbox(url, close))
      await close()
    },
    { scope: 'worker' },
  ],
  app: async ({ page, sandbox }, use) => {
    await sandbox.reset()
    await use(new App(page, sandbox))
  },
})

export { expect }
