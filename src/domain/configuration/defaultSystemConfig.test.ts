import { expect, test, vi } from 'vitest'

test('an operator without a hotline offers none to call', async () => {
  vi.stubEnv('VITE_HOTLINE', '')
  const { defaultSystemConfig } = await import('./defaultSystemConfig')
  expect(defaultSystemConfig.config?.settings?.userProfileCustomerPhone).toEqual([])
})
