import { addOrUpShopCartApi } from '@/api/lzApi'
import { sessionEpoch } from '@/store'
import { shopCartGoods, type CartLine } from './lines'

const PAUSE = 1000

/** Every goods of a menu with its present count, also those that have none. */
export type Counts = () => CartLine[]

let changed = new Set<Counts>()
let epoch = sessionEpoch()
let timer: ReturnType<typeof setTimeout> | undefined
let saving: Promise<void> | undefined

async function save(): Promise<void> {
  while (changed.size) {
    const sent = changed
    changed = new Set()
    try {
      await addOrUpShopCartApi({ goods: [...sent].flatMap(counts => counts()).map(shopCartGoods) })
    } catch (error) {
      changed = new Set([...sent, ...changed])
      throw error
    }
  }
}

/**
 * Lets every change reach the member's cart on the server, one request at a time. Whoever reads that cart waits for it;
 * what couldn't be saved is tried again then.
 */
export function settleServerCart(): Promise<void> {
  clearTimeout(timer)
  timer = undefined
  if (epoch !== sessionEpoch()) changed.clear()
  return (saving ??= save().finally(() => (saving = undefined)))
}

/** Saves the counts of a menu within a second, together with what changes until then. */
export function saveToServer(counts: Counts): void {
  if (epoch !== sessionEpoch()) changed.clear()
  epoch = sessionEpoch()
  changed.add(counts)
  timer ??= setTimeout(() => {
    settleServerCart().catch(error => console.error('保存购物车失败:', error))
  }, PAUSE)
}
