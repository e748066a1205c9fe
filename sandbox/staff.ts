import type { Member } from './members'
import { stores } from './network/stores'

/** One that never closes, one that is open into the night, and one that rests. */
const workplaces = ['绿洲大盘鸡', '一碗热汤面', '转角咖啡']
export const staffedStores = workplaces.map(name =>
  stores.find(({ area, record }) => area.complete && record.storeName === name)!,
)

/** The stores that a member works in. */
export const storesOf = ({ isStoreUser }: Member) => (isStoreUser ? staffedStores : [])
