import { getAddressList } from '@/api/shopApi'
import type { ShopAddress } from '@/types'
import { placeName } from '@/utils/text'
import { listOf, num, textOf } from '@/utils/values'

/** To whom a delivery goes, and where. */
export const addresseeOf = ({ linkName, linkPhone = '', region = '', address = '' }: ShopAddress = {}) => ({
  name: linkName,
  phone: String(linkPhone),
  place: placeName(textOf(region).split(',')) + address,
})

/** The member's saved addresses, with the texts that are shown for each. */
export async function findShopAddresses() {
  const { data } = await getAddressList()
  return listOf(data).map(address => ({
    id: address.id,
    ...addresseeOf(address),
    isDefault: num(address.status) === 1,
  }))
}
