/*
 * Checks how the settings follow from environment variables. They are computed once, when their
 * module loads, so each case stubs its variables first and then imports a new copy.
 */
import { afterEach, expect, test, vi } from 'vitest'

afterEach(() => vi.unstubAllEnvs())

/**
 * `resetModules` drops the copy that an earlier call loaded. Without it, the import would give
 * back that copy with its old values.
 */
async function settings(env: Record<string, string>) {
  vi.resetModules()
  for (const [name, value] of Object.entries(env)) vi.stubEnv(`VITE_${name}`, value)
  return import('./settings')
}

test.each(['', '/'])(
  'an operator can write the addresses of hosts with or without a slash at the end: "%s"',
  async end => {
    const { backendOrigin, staticBase, mallConfig, mapServiceUrl, fileHost } = await settings({
      BACKEND_ORIGIN: `https://api.example.com${end}`,
      MALL_URL: `https://mall.example.com:8443${end}`,
      MAP_SERVICE_URL: `https://maps.example.com/v3${end}`,
      FILE_HOST: `https://files.example.com${end}`,
    })
    expect(backendOrigin).toBe('https://api.example.com')
    expect(staticBase).toBe('https://api.example.com/html/staticXcs/')
    expect(mallConfig.apiUrl).toBe('https://mall.example.com:8443/')
    expect(mallConfig.imgUrl).toBe('https://mall.example.com:8443/image/mobile/')
    expect(mapServiceUrl).toBe('https://maps.example.com/v3/')
    expect(fileHost).toBe('https://files.example.com/')
  },
)

// An empty `HOTLINE` passes through `??` and stays empty, while an empty `APP_NAME` falls through
// `||` to its default.
test('if the operator leaves the hotline empty, the app doesn’t show the sandbox’s number', async () => {
  const { hotline, rescue, appName } = await settings({ HOTLINE: '', RESCUE_PHONE: '', APP_NAME: '' })
  expect([hotline, rescue.phone]).toEqual(['', ''])
  expect(appName).toBe('途憩')
})
