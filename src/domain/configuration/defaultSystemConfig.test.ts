/*
 * Stubs the hotline setting before the dynamic import, because the default configuration is built
 * while its module loads.
 */
import { expect, test, vi } from 'vitest'

test('the app offers no customer service number if the operator has no hotline', async () => {
  vi.stubEnv('VITE_HOTLINE', '')
  const { defaultSystemConfig } = await import('./defaultSystemConfig')
  expect(defaultSystemConfig.config?.settings?.userProfileCustomerPhone).toEqual([])
})
