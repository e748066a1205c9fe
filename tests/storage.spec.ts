/*
 * Checks that the app keeps working when the browser can't store what it wants to keep. One test
 * runs for each way in which storage can fail, from the login to the checkout. The other lets a
 * single chat message be too large, and reloads the page to see which messages were kept.
 */
import { writeFileSync } from 'node:fs'
import { expect, member, test } from './app'

/**
 * Each function is sent to the browser as source text, so it can't use variables from this file.
 */
const refusals: [why: string, refuse: () => void][] = [
  [
    'cookies are blocked',
    () =>
      Object.defineProperty(window, 'localStorage', {
        // Here even reading `window.localStorage` throws, before any method is called on it.
        get() {
          throw new DOMException('Access is denied', 'SecurityError')
        },
      }),
  ],
  ['there is no storage', () => Object.defineProperty(window, 'localStorage', { value: null })],
  [
    'the storage is full',
    () => {
      // Halving the size fills the gaps that larger pieces leave. With room for 5,000,000
      // characters, 2^23 is refused, 2^22 fits, 2^21 and 2^20 are refused, and 2^19 fits again.
      // Each size has a key of its own, so the pieces add up.
      for (let size = 2 ** 23; size >= 1; size /= 2)
        try {
          localStorage.setItem(`filler${size}`, 'x'.repeat(size))
        } catch {
          // A smaller piece may still fit.
        }
    },
  ],
]

for (const [why, refuse] of refusals)
  test(`a member can log in and take a dish to the checkout though ${why}`, async ({ app }) => {
    const { page, screen } = app
    const press = (name: string) => screen.getByRole('button', { name, exact: true }).first().click()
    await page.clock.install({ time: '2026-03-05T12:00:00+08:00' })
    // Must come before the page opens: the script then runs ahead of the app's own code, and again
    // at each page load.
    await page.addInitScript(refuse)
    await app.open('/pagesShop/menu/index?id=2421', { consent: false })
    await press('同意')
    await screen.getByPlaceholder('请输入手机号').fill(member)
    await screen.getByPlaceholder('请输入6位验证码').fill('123456')
    await press('登录')
    await press('增加每位餐具茶水')
    await press('去结算')
    await expect.poll(app.route).toBe('pagesShop/menu/pay')
    await expect(screen.getByText('每位餐具茶水')).toBeVisible()
  })

test('a photo too large to be stored is the only chat message that a reload loses', async ({ app }) => {
  const { page, screen } = app
  // A handler that never connects to the server leaves the socket open but silent, so no message
  // from there changes the counts below.
  await page.routeWebSocket(/socket\.io/, () => {})
  await app.openAs(member, '/pagesMall/view/chat/detail?vid=112')
  const messages = screen.getByRole('log').locator('article')
  const input = screen.getByPlaceholder('请输入您要咨询的问题')
  const write = async (text: string) => {
    await input.fill(text)
    await input.press('Enter')
  }
  await write('第一')
  // Right after a message is sent, its button turns into the one for more, which ignores taps for a moment.
  await app.aSecondLater()
  // The upload is still waiting when the page reloads, so the photo can't come back from its
  // uploaded copy.
  await app.sandbox.rule({ path: 'oss/front/upload', delay: 60_000 })
  const file = test.info().outputPath('photo.svg')
  // Spaces after the closing tag keep the SVG valid and bring it to 5,242,880 bytes.
  writeFileSync(file, '<svg xmlns="http://www.w3.org/2000/svg" width="60" height="40"/>'.padEnd(5 * 2 ** 20))
  // Waiting starts before the taps, or the event could pass unnoticed.
  const chooser = page.waitForEvent('filechooser')
  await screen.getByRole('button', { name: '更多' }).click()
  await screen.getByRole('button', { name: '相册' }).click()
  await (await chooser).setFiles(file)
  await expect(messages).toHaveCount(2)
  await write('第二')
  await expect(messages).toHaveCount(3)
  await page.reload()
  // A list checks number and order too: the photo is gone, and the text written after it was kept
  // all the same.
  await expect(messages).toHaveText([/第一/, /第二/])
})
