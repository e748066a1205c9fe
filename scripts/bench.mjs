import { spawn } from 'node:child_process'
import { rmSync } from 'node:fs'
import { join } from 'node:path'
import { ensureBrowser, ensurePackages, root, runPackage } from './tools.mjs'

const SLOWDOWN = 4
const STARTS = 7
const ROUNDS = 5
/** The redirect page waits twice on purpose. */
const TOLD_WAITS = 600

const aims = { size: 150, start: 2, open: 100 }

/** What opens a page from another one: where to start and what to tap. */
const openings = [
  ['/pages/home/index', '搜索服务区/店铺/商品'],
  ['/pages/home/index', '美食合集'],
  ['/pages/home/index', '便民服务'],
  ['/pagesLz/servicearea/serviceareaList', 'article'],
  ['/pagesLz/servicearea/chargingList', 'article'],
  ['/pagesLz/info/index', 'article'],
  ['/pagesExtras/login/account', '注册账号'],
  ['/pagesExtras/login/privacyCollectinfo', '设备信息'],
]

ensurePackages()
const { chromium } = await import('@playwright/test')
const browserPath = ensureBrowser()

const emptyPage = join(root, 'dist/bench')
const build = (...options) => runPackage('vite', ['build', '--logLevel', 'error', ...options])
if (await build()) process.exit(1)
if (await build('scripts/bench', '--config', 'vite.config.ts', '--base', '/bench/', '--outDir', emptyPage))
  process.exit(1)

const sandbox = spawn(
  process.execPath,
  [join(root, 'node_modules/tsx/dist/cli.mjs'), 'sandbox/cli.ts', '--port', '0', '--app', 'dist'],
  { cwd: root, stdio: ['ignore', 'pipe', 'inherit'] },
)
const url = await new Promise(resolve => {
  sandbox.stdout.on('data', text => {
    const address = String(text).match(/App\s+(\S+)/)?.[1]
    if (address) resolve(address)
  })
})

const quantile = (values, part) => [...values].sort((a, b) => a - b)[Math.ceil(values.length * part) - 1]

const browser = await chromium.launch({ executablePath: browserPath })

async function newPage() {
  const context = await browser.newContext({
    viewport: { width: 390, height: 844 },
    isMobile: true,
    hasTouch: true,
    locale: 'zh-CN',
    reducedMotion: 'reduce',
    permissions: ['geolocation'],
    geolocation: { latitude: 43.8256, longitude: 87.6168 },
  })
  const page = await context.newPage()
  await page.addInitScript(() => {
    localStorage.setItem('agreeAppYSUS', 'true')
    /** Notes when a selector first shows something, at the frame after. */
    window.whenShown = selector =>
      new Promise(resolve => {
        const look = () => {
          if (!document.querySelector(selector)) return requestAnimationFrame(look)
          requestAnimationFrame(() => setTimeout(() => resolve(performance.now())))
        }
        look()
      })
  })
  const session = await context.newCDPSession(page)
  await session.send('Emulation.setCPUThrottlingRate', { rate: SLOWDOWN })
  await session.send('Network.enable')
  // The sandbox draws its pictures as SVG, which the page has to parse itself; real ones are photos and cost it nothing.
  await session.send('Network.setBlockedURLs', { urls: ['*/html/staticXcs/*', '*/pictures/*'] })
  return { page, session, close: () => context.close() }
}

async function start(address, shown) {
  const { page, session, close } = await newPage()
  const wanted = new Set()
  let bytes = 0
  session.on('Network.responseReceived', ({ requestId, type }) => {
    if (type === 'Script' || type === 'Stylesheet') wanted.add(requestId)
  })
  session.on('Network.loadingFinished', ({ requestId, encodedDataLength }) => {
    if (wanted.has(requestId)) bytes += encodedDataLength
  })
  await page.goto(address, { waitUntil: 'commit' })
  const time = await page.evaluate(selector => window.whenShown(selector), shown)
  await close()
  return { bytes, time }
}

const home = '[data-route="pages/home/index"] .page__content > :not(.page__waiting)'
const starts = { app: [], empty: [] }
for (let run = 0; run < STARTS; run++) {
  starts.empty.push(await start(`${url}/bench/index.html`, '#app > *'))
  starts.app.push(await start(url, home))
}

const opened = []
for (const [from, target] of openings) {
  const { page, close } = await newPage()
  await page.goto(`${url}/#${from}`)
  const screen = page.locator('section.page:not([inert])')
  for (let round = 0; round < ROUNDS; round++) {
    const link = target === 'article' ? screen.locator(target).first() : screen.getByText(target).first()
    await link.waitFor()
    await page.waitForTimeout(1100)
    const time = await link.evaluate(async element => {
      const before = document.querySelector('section.page:not([inert])')
      const began = performance.now()
      element.click()
      while (document.querySelector('section.page:not([inert])') === before) await new Promise(requestAnimationFrame)
      return (await window.whenShown('section.page:not([inert]) .page__content > :not(.page__waiting)')) - began
    })
    opened.push({ from, target, time })
    await page.goBack()
  }
  await close()
}
await browser.close()
sandbox.kill()
rmSync(emptyPage, { recursive: true })

const median = (runs, field) =>
  quantile(
    runs.map(run => run[field]),
    0.5,
  )
const size = median(starts.app, 'bytes') / 1024
const time = median(starts.app, 'time') - TOLD_WAITS
const emptyTime = median(starts.empty, 'time')
const open = quantile(
  opened.map(({ time }) => time),
  0.95,
)
if (process.argv.includes('--all'))
  for (const { from, target, time } of opened) console.log(`${time.toFixed(0)} ms  ${from} → ${target}`)
const slowest = [...opened].sort((a, b) => b.time - a.time)[0]

console.log(`
Processor slowed ${SLOWDOWN} times

Script and style until the home tab shows   ${size.toFixed(0)} KB      aim: at most ${aims.size} KB
Time until then, without told waits         ${time.toFixed(0)} ms     ${(time / emptyTime).toFixed(1)} times the empty page's ${emptyTime.toFixed(0)} ms, aim: at most ${aims.start}
Opening a page, 95th percentile             ${open.toFixed(0)} ms      aim: at most ${aims.open} ms
Slowest                                     ${slowest.time.toFixed(0)} ms      ${slowest.from} → ${slowest.target}
`)
