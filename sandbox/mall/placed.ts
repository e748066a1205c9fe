import type { MallAddress, ReserveField, Sent } from '@/types'
import { Refusal, state } from '../kit'
import type { Member } from '../members'
import type { Wanted } from './prices'

/** An order that somebody else has prepared for a member, who only has to confirm it. */
interface PlacedSale {
  sn: string
  owner: Member
  lines: Wanted[]
  address: Sent<MallAddress>
  points: number
  reserve: Sent<ReserveField>[]
}

export const placed = state<PlacedSale[]>(() => [])

export function placedFor(owner: Member, sn: unknown): PlacedSale {
  const found = placed.find(sale => sale.owner === owner && sale.sn === String(sn))
  if (!found) throw new Refusal('代下订单不存在', 255)
  return found
}
