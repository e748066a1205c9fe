import { defineConfig } from '@playwright/test'

export default defineConfig({
  testDir: 'tests',
  fullyParallel: true,
  // Tests also wait, so a processor has time for more than one.
  workers: '125%',
  // On a busy machine, a test may fail only because it was too slow. If it passes later, the report calls it flaky.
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
      // The browser finds no host but this machine, so that no test can reach a real back end.
      args: ['--host-resolver-rules=MAP * ~NOTFOUND, EXCLUDE localhost, EXCLUDE 127.0.0.1'],
    },
  },
})
