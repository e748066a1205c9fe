import { getStorage, removeStorage, setStorage } from '@/platform/storage'
import type { MallAddress } from '@/types'
import { num } from '@/utils/values'

/** Where the member wants the goods of the mall to go, as long as no order goes there. */
export interface WantedAddress {
  /** Nothing of one that has just been written: only the list tells. */
  id?: MallAddress['addressId']
  /** Those that there were before it was written. */
  known?: MallAddress['addressId'][]
  since: number
}

let newest = 0

/** When the member has last said where the goods are to go. */
export const wantedSince = () => newest

export const wantedAddress = () => getStorage<WantedAddress>('wantedAddress')

/** False when the member has wanted something else since. */
export function wantAddress(wanted: WantedAddress): boolean {
  if (wanted.since < newest) return false
  newest = wanted.since
  setStorage('wantedAddress', wanted)
  if (wanted.id) setStorage('addressId', wanted.id)
  return true
}

/** Names it once the list has told which one it is, or forgets it; unless another one is wanted by now. */
export function settleWanted({ since }: WantedAddress, id?: MallAddress['addressId']): void {
  if (wantedAddress()?.since !== since) return
  if (id) wantAddress({ id, since })
  else removeStorage('wantedAddress')
}

/** Finds it in a list that is newer; nothing when it is gone, or has been written where nothing is sent. */
export function findWanted(addresses: MallAddress[], { id, known }: WantedAddress): MallAddress | undefined {
  const isWanted = ({ addressId }: MallAddress) =>
    id ? String(addressId) === String(id) : !!addressId && !known?.includes(addressId)
  const found = addresses
    .filter(isWanted)
    .sort((one, other) => num(one.addressId) - num(other.addressId))
    .at(-1)
  return known && found?.deliver === false ? undefined : found
}

export const ADDRESS_UNSERVED = '当前收货地址不支持配送，请修改收货地址'
