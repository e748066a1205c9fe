/*
 * Opens the login page in an older Chromium, found through OLD_CHROMIUM, and measures whether its
 * button is readable and uncovered. The test polls `contrastOf` inside the page until the ratio
 * passes 4.5, and is skipped when no browser path is set.
 */
import { chromium } from '@playwright/test'
import { expect, test } from './app'

const executablePath = process.env.OLD_CHROMIUM
test.skip(!executablePath, 'The Chromium of 2021 can’t run here')

/** Runs in the page, since Playwright's own look-ups need a newer browser. Gives how much text and ground differ. */
function contrastOf(words: string): number | undefined {
  const button = [...document.querySelectorAll('button')].find(({ innerText }) => innerText === words)
  const { x = 0, y = 0, width = 0, height = 0 } = button?.getBoundingClientRect() ?? {}
  // A button that is missing or covered at its centre gives undefined, so the poll tries again.
  if (!button?.contains(document.elementFromPoint(x + width / 2, y + height / 2))) return undefined
  const { color, backgroundColor } = getComputedStyle(button)
  const [text, ground] = [color, backgroundColor].map(colour => {
    const [red = 0, green = 0, blue = 0, alpha = 1] = colour.match(/[\d.]+/g)!.map(Number)
    // A fully transparent colour counts as white. Black text on white gives 1.05 / 0.05 = 21.
    const [r, g, b] = [red, green, blue].map(part => (alpha ? part / 255 : 1) ** 2.2) as [number, number, number]
    return 0.2126 * r + 0.7152 * g + 0.0722 * b + 0.05
  }) as [number, number]
  return Math.max(text, ground) / Math.min(text, ground)
}

test('the app starts in a browser of 2021, and the login’s button can be read and tapped', async ({ app }) => {
  const browser = await chromium.launch({ executablePath, args: ['--disable-gpu'] })
  const page = await browser.newPage({ viewport: { width: 390, height: 844 } })
  // Init scripts run before the page's own, so the app finds this value on its first start.
  await page.addInitScript(() => localStorage.setItem('agreeAppYSUS', 'true'))
  await page.goto(`${app.sandbox.url}/#/pagesExtras/login/account`)
  await expect.poll(() => page.evaluate(contrastOf, '登录')).toBeGreaterThan(4.5)
  await browser.close()
})
