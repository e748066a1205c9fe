import { defineConfig } from '@playwright/test'

const timezoneId = 'Asia/Shanghai'
// The sandbox writes its times by the clock of the phone.
process.env.TZ = timezoneId

export default defineConfig({
  testDir: 'tests',
  fullyParallel: true,
  workers: process.env.CI ? 4 : '75%',
  retries: 0,
  timeout: 30_000,
  expect: { timeout: 8_000 },
  use: {
    viewport: { width: 390, height: 844 },
    isMobile: true,
    hasTouch: true,
    deviceScaleFactor: 2,
    locale: 'zh-CN',
    timezoneId,
    permissions: ['geolocation'],
    geolocation: { latitude: 43.8256, longitude: 87.6168 },
    contextOptions: { reducedMotion: 'reduce' },
    launchOptions: { executablePath: process.env.CHROMIUM },
  },
})
