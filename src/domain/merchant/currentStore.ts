import { getStorage, setStorage } from '@/platform/storage'
import type { AreaStore } from '@/types'

const KEY = 'store_select_storeID'

/** The store that the staff work for; it stays until they choose another one. */
export const currentStoreId = (): AreaStore['id'] => getStorage<{ storeId?: AreaStore['id'] }>(KEY)?.storeId

export const chooseStore = ({ id }: AreaStore): void => setStorage(KEY, { storeId: id })
