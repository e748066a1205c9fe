import { getStorage, setStorage } from '@/platform/storage'
import type { AreaStore } from '@/types'

const KEY = 'store_select_storeID'

/** The id of the store that the staff work for. It stays the same until they choose another store. */
export const currentStoreId = (): AreaStore['id'] => getStorage<{ storeId?: AreaStore['id'] }>(KEY)?.storeId

export const chooseStore = ({ id }: AreaStore): void => setStorage(KEY, { storeId: id })
