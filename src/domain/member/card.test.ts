/*
 * Holds back two mocked card requests and answers them in reverse order, with a new session begun
 * in between.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { findVirtualCard } from '@/api/appApi'
import { beginSessionEpoch, setStore } from '@/store'
import type { VirtualCard } from '@/types'
import { memberCard } from './card'

vi.mock('@/api/appApi')

beforeEach(() => {
  setStore('vuex_token', 'token')
  setStore('vuex_user', { id: 1 as never })
})

test('a member gets their own card, even if the former member’s card arrives later', async () => {
  const cards: ((card: VirtualCard) => void)[] = []
  vi.mocked(findVirtualCard).mockImplementation(
    () => new Promise(resolve => cards.push(card => resolve({ data: [card] } as never))),
  )
  const former = memberCard()
  // The request leaves only after an awaited login check. Without this wait, the first call would
  // already load under the new session.
  await vi.waitFor(() => expect(cards).toHaveLength(1))
  beginSessionEpoch()
  const present = memberCard()
  await vi.waitFor(() => expect(cards).toHaveLength(2))
  cards[1]!({ cardid: 2 as never })
  expect(await present).toEqual({ cardid: 2 })
  // `load` drops this answer because its session is over, so the last call still finds card 2 in
  // the store.
  cards[0]!({ cardid: 1 as never })
  await former
  expect(await memberCard()).toEqual({ cardid: 2 })
})
