import { getOilgasList } from '@/api/appApi'
import { listOf } from '@/utils/values'
import { memberCard } from './card'

/** The kinds of fuel that members choose from; none if they can't be loaded. */
export async function findOils(): Promise<string[]> {
  try {
    const { cardid: vcardid } = await memberCard()
    const { data } = await getOilgasList({ vcardid })
    return listOf(data).flatMap(({ oilsname }) => oilsname ?? [])
  } catch {
    return []
  }
}
