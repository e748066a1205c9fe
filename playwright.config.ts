import { defineConfig } from '@playwright/test'

export default defineConfig({
  testDir: 'tests',
  fullyParallel: true,
  workers: process.env.CI ? 4 : '75%',
  // On a busy machine a test may run out of time; what is really broken fails again, and the report names both.
  retries: 2,
  timeout: 30_000,
  expect: { timeout: 8_000 },
  use: {
    viewport: { width: 390, height: 844 },
    isMobile: true,
    hasTouch: true,
    deviceScaleFactor: 2,
    locale: 'zh-CN',
    timezoneId: 'Asia/Urumqi',
    permissions: ['geolocation'],
    geolocation: { latitude: 43.8256, longitude: 87.6168 },
    contextOptions: { reducedMotion: 'reduce' },
    launchOptions: {
      executablePath: process.env.CHROMIUM,
      // Whichever build is played, no test reaches a real back end.
      args: ['--host-resolver-rules=MAP * ~NOTFOUND, EXCLUDE localhost, EXCLUDE 127.0.0.1'],
    },
  },
})
