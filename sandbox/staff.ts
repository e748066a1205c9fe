import type { Member } from './members'
import { stores } from './network/stores'

const storeCalled = (name: string) => stores.find(({ area, record }) => area.complete && record.storeName === name)!

/** A store that never closes, one that is open into the night, and one that closes in the evening. */
export const staffedStores = ['绿洲大盘鸡', '一碗热汤面', '转角咖啡'].map(storeCalled)

/** The store where members collect what they have bought in the points shop. */
const collectionPoint = storeCalled('途憩便利店')

/** The stores that a member works in. */
export const storesOf = ({ isStoreUser }: Member) => (isStoreUser ? [...staffedStores, collectionPoint] : [])
