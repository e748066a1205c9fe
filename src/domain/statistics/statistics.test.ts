/*
 * Records what the mall's statistics send before a login, during it and after the logout. The
 * mocked `request` decodes the event and then fails, so the test also shows that a failed report
 * doesn't disturb the caller.
 */
import { expect, test, vi } from 'vitest'
import { request } from '@/api/mallClient'
import { useMallStore } from '@/store'
import type { MallTokens } from '@/types'
import { initStat, zqfStatEvent } from '.'

vi.mock('@/api/mallClient')

test('the mall’s statistics name a member only while they are logged in', async () => {
  const sent: Record<string, unknown>[] = []
  vi.mocked(request).mockImplementation(async ({ data }) => {
    sent.push(JSON.parse(Buffer.from(String(data?.u), 'base64').toString()))
    throw { errMsg: 'request:fail' }
  })
  const uuid = expect.stringMatching(/^\d+-\d+-[\da-f]+-\d+$/)
  const mall = useMallStore()
  await initStat()

  // A Chinese name checks that the encoding keeps characters outside Latin.
  zqfStatEvent({ behaviorType: 'spv', storeId: '乌苏' })
  mall.memberLogin({ memberId: 7 as unknown as MallTokens['memberId'] })
  zqfStatEvent({ behaviorType: 'fol', storeId: 2 })
  mall.logout()
  zqfStatEvent({ behaviorType: 'spv', storeId: 3 })

  // The first event has no `memberId`, as the watcher waits for a change. A logout writes 0
  // instead of removing it.
  expect(sent).toEqual([
    { uuid, behaviorType: 'spv', storeId: '乌苏' },
    { uuid, memberId: 7, behaviorType: 'fol', storeId: 2 },
    { uuid, memberId: 0, behaviorType: 'spv', storeId: 3 },
  ])
  expect(new Set(sent.map(event => event.uuid)).size).toBe(1)
})
