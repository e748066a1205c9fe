/*
 * Measures how fast the built app starts and opens pages, and prints the results beside their
 * aims. It builds the app and an almost empty page, lets the sandbox serve both, and drives
 * Chromium through `newPage`. `start` times one visit from navigation to visible content, and
 * `measure` collects these visits and the page openings in `starts`, `onRoad` and `opened`.
 * Comparing with the empty page makes the figures depend less on the machine. A missed aim shows
 * in the printed text only, not in the exit code.
 */
import { spawn } from 'node:child_process'
import { join } from 'node:path'
import { launchChromium } from './chromium.mjs'
import { ensureBrowser, ensurePackages, root, runPackage } from './tools.mjs'

const SLOWDOWN = 4
const STARTS = 7
const ROUNDS = 5
/** In ms. Every start begins on the redirect page, which waits this long on purpose. The results leave it out. */
const TOLD_WAITS = 600

/**
 * `size` is in KB, `start` in multiples of the empty page's time, `open` in ms.
 */
const aims = { size: 105, start: 1.5, open: 100 }

const topPage = 'section.page:not([inert])'
/**
 * A selector for something on the page in view, which is the one that isn't inert. Unless `part`
 * says otherwise, any content but the waiting placeholder counts.
 */
const shownOn = (route, part = '.page__content > :not(.page__waiting)') => `${topPage}[data-route="${route}"] ${part}`
const home = shownOn('pages/home/index')
const empty = '#app > *'

/** A slow network as on a motorway: 1.6 Mbit/s, which are 200,000 bytes per second. */
const ROAD = { offline: false, latency: 150, downloadThroughput: 200_000, uploadThroughput: 100_000 }

/** First visits on the road, when no file of the app is on the phone yet. `shown`: what the visitor waits for. */
const visits = [
  { what: 'Home, as a member', shown: home, member: true, aim: 1.4 },
  { what: 'The terms, on a first visit', shown: shownOn('pagesExtras/login/privacyApp'), isNew: true, aim: 1.4 },
  {
    what: 'The menu of a table’s code',
    address: '/#/pagesShop/menu/index?id=2421',
    shown: shownOn('pagesShop/menu/index', 'nav'),
    member: true,
    aim: 2.5,
  },
  {
    what: 'A shared product',
    address: '/#/pagesMall/view/product/detail?productId=101101',
    shown: shownOn('pagesMall/view/product/detail', '[data-section="评价"]'),
    aim: 2.8,
  },
]

/** The page openings that are measured: on which page to start, and what to tap there. */
const openings = [
  ['/pages/home/index', '搜索服务区/店铺/商品'],
  ['/pages/home/index', '美食合集'],
  ['/pages/home/index', '便民服务'],
  ['/pages/home/index', '进入行悦商城'],
  ['/pagesLz/servicearea/serviceareaList', 'article'],
  ['/pagesLz/servicearea/chargingList', 'article'],
  ['/pagesLz/info/index', 'article'],
  ['/pagesExtras/login/account', '注册账号'],
  ['/pagesExtras/login/privacyCollectinfo', '设备信息'],
  ['/pagesLz/service/convenience', '司机之家'],
  ['/pagesLz/service/convenience', '路线规划'],
  ['/pagesMall/view/product/list?keyword=枣', 'article'],
  // Opens a menu with 300 dishes.
  [`/pagesLz/search/index?keyword=${encodeURIComponent('天山美食大院')}`, 'article'],
]

ensurePackages()
const browserPath = ensureBrowser()
if (!browserPath) {
  console.error('The bench needs Chromium or Chrome: install one, or name it in CHROMIUM.')
  process.exit(1)
}

const folder = 'build/bench'
/**
 * The output folder is given as a full path, because Vite resolves a relative one against its
 * project root, which is `scripts/bench` for the empty page. A truthy result means failure and
 * ends the bench.
 */
const build = (outDir, ...options) =>
  runPackage('vite', ['build', '--mode', 'test', '--logLevel', 'error', '--outDir', join(root, outDir), ...options])
if (await build(folder)) process.exit(1)
// Goes into the app's own build folder, so one sandbox serves both, and `--base` matches the
// address there. It has to come second: by default, Vite empties its output folder before it
// writes.
if (await build(`${folder}/empty`, 'scripts/bench', '--config', 'vite.config.ts', '--base', '/empty/')) process.exit(1)

/**
 * Port 0 lets the system pick a free one, so the address has to be read from what the sandbox
 * prints.
 */
const sandbox = spawn(
  process.execPath,
  [join(root, 'node_modules/tsx/dist/cli.mjs'), 'sandbox/cli.ts', '--port', '0', '--app', folder],
  { cwd: root, stdio: ['ignore', 'pipe', 'inherit'] },
)
process.on('exit', () => sandbox.kill())
/**
 * With these handlers, a signal no longer ends the process by itself. It wins the race against
 * `measure` below, so that the browser is closed before the exit.
 */
const interrupted = new Promise(resolve => {
  for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP']) process.once(signal, () => resolve(true))
})
const url = await new Promise(resolve => {
  sandbox.stdout.on('data', text => {
    const address = String(text).match(/App\s+(\S+)/)?.[1]
    if (address) resolve(address)
  })
})

/** Some pages are for members only. */
const token = await fetch(`${url}/sandbox/do`, {
  method: 'POST',
  headers: { 'content-type': 'application/json' },
  body: JSON.stringify({ action: 'login', phone: '13800000001' }),
}).then(answer => answer.json())

/**
 * The smallest value that at least this `part` of all values don't exceed. Of 7 starts, the median
 * is the 4th: 7 × 0.5 = 3.5, rounded up. Of 65 openings, the 95th percentile is the 62nd. The copy
 * keeps `values` in its order.
 */
const quantile = (values, part) => [...values].sort((a, b) => a - b)[Math.ceil(values.length * part) - 1]
const pause = ms => new Promise(resolve => setTimeout(resolve, ms))

/** Runs in the page before its own scripts. */
function prepare(topPage, { token, isNew }) {
  if (!isNew) localStorage.setItem('agreeAppYSUS', 'true')
  if (token) localStorage.setItem('tuqiData', JSON.stringify({ vuex_token: token }))
  const content = `${topPage} .page__content > :not(.page__waiting)`
  const frame = () => new Promise(requestAnimationFrame)

  /** The time at which a selector first shows something. */
  window.whenShown = async selector => {
    while (!document.querySelector(selector)) await frame()
    // Counts from the start of the page's navigation, so this is the whole time of a start.
    return performance.now()
  }
  /** The time from a tap until the page that it opens shows its content. */
  window.timeToOpen = async target => {
    const before = document.querySelector(topPage)
    // An element and those around it can have the same text. The last match in document order is
    // inside the earlier ones that wrap it, so the tap hits the innermost.
    const find = () =>
      target === 'article'
        ? before.querySelector('article .cover')
        : [...before.querySelectorAll('*')].findLast(element => element.textContent.trim() === target)
    while (!find()) await frame()
    await new Promise(resolve => setTimeout(resolve, 1100))
    // The clock starts only after the wait, and the target is looked up again in case the page has
    // been redrawn.
    const began = performance.now()
    find().click()
    // The old page matches `content` too. Without waiting for another page on top first, the time
    // would end at once.
    while (document.querySelector(topPage) === before) await frame()
    await window.whenShown(content)
    const time = performance.now() - began
    history.back()
    // The next round starts here, so the same element has to be on top again.
    while (document.querySelector(topPage) !== before) await frame()
    return time
  }
}

/**
 * Opens a page with the phone's conditions set before it loads anything. It uses `browser`, which
 * is set further down, so it can be called only after that.
 */
async function newPage(heard, visitor = {}) {
  const page = await browser.newPage(heard)
  await page.send('Emulation.setDeviceMetricsOverride', { width: 390, height: 844, deviceScaleFactor: 1, mobile: true })
  await page.send('Emulation.setGeolocationOverride', { latitude: 43.8256, longitude: 87.6168, accuracy: 10 })
  await page.send('Emulation.setCPUThrottlingRate', { rate: SLOWDOWN })
  await page.send('Page.enable')
  // `prepare` is sent as source text and can't see this module's variables, so its values go along
  // as JSON. The check for `top` leaves out frames within the page.
  await page.send('Page.addScriptToEvaluateOnNewDocument', {
    source: `if (self === top) (${prepare})(${JSON.stringify(topPage)}, ${JSON.stringify(visitor)})`,
  })
  await page.send('Network.enable')
  // Loads no pictures. The sandbox's are SVGs, which slow the page down. The photos of real back ends don't.
  await page.send('Network.setBlockedURLs', { urls: ['*/html/staticXcs/*', '*/pictures/*'] })
  return page
}

async function start(address, shown, visitor, network) {
  const wanted = new Set()
  let loaded = 0
  const page = await newPage((event, { requestId, type, encodedDataLength }) => {
    // The type comes with the response, the size only when loading has finished; the request's id
    // links the two. The size is that of the bytes sent over the network, so compressed files
    // count as compressed.
    if (event === 'Network.responseReceived' && /Script|Stylesheet/.test(type)) wanted.add(requestId)
    if (event === 'Network.loadingFinished' && wanted.has(requestId)) loaded += encodedDataLength
  }, visitor)
  if (network) await page.send('Network.emulateNetworkConditions', network)
  await page.send('Page.navigate', { url: address })
  // Gives the navigation time to replace the blank page, so that `evaluate` runs in the new
  // document.
  await pause(100)
  const time = await page.evaluate(selector => window.whenShown(selector), shown)
  // Read this before the page closes. Closing takes a while, and the app goes on loading files for later.
  const bytes = loaded
  await page.close()
  return { bytes, time }
}

const browser = launchChromium(browserPath)
const starts = { app: [], empty: [] }
const onRoad = { empty: [], visits: visits.map(() => []) }
const opened = []

/**
 * Visits to the empty page and the app take turns, so a change in the machine's speed affects
 * both. Each visit has a page with its own storage, whereas all rounds of an opening share one
 * page, and later rounds may find files already loaded.
 */
async function measure() {
  for (let run = 0; run < STARTS; run++) {
    starts.empty.push(await start(`${url}/empty/index.html`, empty))
    starts.app.push(await start(url, home))
  }
  for (let run = 0; run < STARTS; run++) {
    onRoad.empty.push(await start(`${url}/empty/index.html`, empty, {}, ROAD))
    for (const [index, { address = '', shown, member, isNew }] of visits.entries())
      onRoad.visits[index].push(await start(url + address, shown, { token: member && token, isNew }, ROAD))
  }

  for (const [from, target] of openings) {
    const page = await newPage(undefined, { token })
    await page.send('Page.navigate', { url: `${url}/#${from}` })
    await pause(3000)
    for (let round = 0; round < ROUNDS; round++) {
      opened.push({ from, target, time: await page.evaluate(text => window.timeToOpen(text), target) })
    }
    await page.close()
  }
}
// `measure` resolves to nothing, a signal to `true`. The browser is closed in either case, and
// also if measuring fails.
if (await Promise.race([measure(), interrupted]).finally(browser.close)) process.exit(1)

const median = (runs, field) =>
  quantile(
    runs.map(run => run[field]),
    0.5,
  )
const size = median(starts.app, 'bytes') / 1024
/**
 * The empty page has no redirect and keeps its full time. With 1800 ms for the app and 800 ms for
 * the empty page, 1200 ms remain, which is 1.5 times as long.
 */
const time = median(starts.app, 'time') - TOLD_WAITS
const emptyTime = median(starts.empty, 'time')
/**
 * Takes the rounds of all openings together, so a single slow page can decide the result.
 */
const open = quantile(
  opened.map(({ time }) => time),
  0.95,
)
if (process.argv.includes('--all'))
  for (const { from, target, time } of opened) console.log(`${time.toFixed(0)} ms  ${from} → ${target}`)
const slowest = [...opened].sort((a, b) => b.time - a.time)[0]

const seconds = ms => `${(ms / 1000).toFixed(2)} s`
const emptyVisit = median(onRoad.empty, 'time')
const roadLines = visits.map(({ what, aim }, index) => {
  const time = median(onRoad.visits[index], 'time') - TOLD_WAITS
  return `${what.padEnd(44)}${seconds(time)}      ${(time / emptyVisit).toFixed(2)} times the empty page's, aim: at most ${aim}`
})

console.log(`
Processor slowed ${SLOWDOWN} times

Script and style until the home tab shows   ${size.toFixed(0)} KB      aim: at most ${aims.size} KB
Time until then, without told waits         ${time.toFixed(0)} ms     ${(time / emptyTime).toFixed(1)} times the empty page's ${emptyTime.toFixed(0)} ms, aim: at most ${aims.start}
Opening a page, 95th percentile             ${open.toFixed(0)} ms      aim: at most ${aims.open} ms
Slowest                                     ${slowest.time.toFixed(0)} ms      ${slowest.from} → ${slowest.target}

The same on a motorway's network, with nothing cached and without told waits: the empty page takes ${seconds(emptyVisit)}

${roadLines.join('\n')}
`)
// The running sandbox would keep this process alive. Exiting also triggers the handler that kills
// it.
process.exit()
