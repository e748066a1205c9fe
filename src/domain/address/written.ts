import type { MallAddress } from '@/types'
import { num } from '@/utils/values'

/** What tells an address that has been written for an order from the others of the list. */
export interface Written {
  /** Of one that there was already. */
  id?: string
  /** Those that there were before. */
  known: MallAddress['addressId'][]
}

/** The address that has been written, if something can be sent there. */
export function findWritten(addresses: MallAddress[], { id, known }: Written): MallAddress | undefined {
  const written = addresses
    .filter(({ addressId }) => (id ? String(addressId) === id : !known.includes(addressId)))
    .sort((one, other) => num(one.addressId) - num(other.addressId))
    .at(-1)
  return written?.deliver === false ? undefined : written
}
