import { getStorage, removeStorage, setStorage } from '@/platform/storage'
import type { MallAddress } from '@/types'
import { num } from '@/utils/values'

/** Where the member has last said that the goods of the mall are to go. */
export interface WantedAddress {
  /** Nothing of one that has just been written: only the list tells. */
  id?: MallAddress['addressId']
  /** Those that there were before it was written. */
  known?: MallAddress['addressId'][]
  since: number
  /** When the checkout was opened for which it was said. */
  checkout?: number
}

export function wantedAddress(): WantedAddress | undefined {
  const wanted = getStorage<WantedAddress>('wantedAddress')
  if (!wanted || wanted.since <= Date.now()) return wanted
  // The clock of the phone has been set back since.
  const corrected = { ...wanted, since: Date.now() }
  setStorage('wantedAddress', corrected)
  return corrected
}

/** The address that was chosen last. */
export const chosenAddressId = (): MallAddress['addressId'] => wantedAddress()?.id ?? getStorage('addressId')

/** False when the member has said something else since. */
export function wantAddress(wanted: WantedAddress): boolean {
  if (wanted.since < num(wantedAddress()?.since)) return false
  setStorage('wantedAddress', wanted)
  if (!wanted.known) setStorage('addressId', wanted.id)
  return true
}

/** Finds it in a newer list; nothing when it is gone, or has been written where nothing is sent, which ends the wish. */
export function findWanted(addresses: MallAddress[], wanted: WantedAddress): MallAddress | undefined {
  const { id, known, since } = wanted
  const isWanted = ({ addressId }: MallAddress) =>
    id ? String(addressId) === String(id) : !!addressId && !known?.includes(addressId)
  const found = addresses
    .filter(isWanted)
    .sort((one, other) => num(one.addressId) - num(other.addressId))
    .at(-1)
  // A list without any lacks what has just been saved.
  if (!known || !addresses.length) return found
  const isNewest = wantedAddress()?.since === since
  if (found && found.deliver !== false) {
    if (isNewest) wantAddress({ ...wanted, id: found.addressId, known: undefined })
    return found
  }
  if (isNewest) removeStorage('wantedAddress')
  return undefined
}

export const ADDRESS_UNSERVED = '当前收货地址不支持配送，请修改收货地址'
