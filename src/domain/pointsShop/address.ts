import { getAddressList } from '@/api/shopApi'
import type { ShopAddress } from '@/types'
import { listOf, num } from '@/utils/values'

/** An address of the points shop as one text. */
export const placeText = ({ region = '', address = '' }: ShopAddress): string => region.replaceAll(',', '') + address

/** The addresses that the member keeps, as their cards show them. */
export async function findShopAddresses() {
  const { data } = await getAddressList()
  return listOf(data).map(address => ({
    id: address.id,
    name: address.linkName,
    phone: String(address.linkPhone ?? ''),
    place: placeText(address),
    isDefault: num(address.status) === 1,
  }))
}
