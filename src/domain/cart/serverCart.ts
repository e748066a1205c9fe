import { addOrUpShopCartApi, getShopCartPageApi } from '@/api/lzApi'
import type { MemberPlace } from '@/domain/location'
import { isUserLoginOk } from '@/domain/session'
import { toast } from '@/platform/feedback'
import { sessionEpoch, useCommonStore } from '@/store'
import { failureText } from '@/utils/failures'
import { cartLines, lineKey, shopCartGoods, type CartLine } from './lines'

const PAUSE = 1000
/** Whoever reads the cart waits for a save, so one that hangs gives up early. Its counts go out with the next one. */
const TIMEOUT = 10_000

/** Lines with counts that the server doesn't know yet, by their key. */
let unsaved = new Map<string, CartLine>()
/** Those that the last request has taken there, or still does. */
let sent = new Map<string, CartLine>()
let epoch = sessionEpoch()
let timer: ReturnType<typeof setTimeout> | undefined
let saving: Promise<unknown> | undefined

/** What another member has counted is nobody's any more. */
function keepOwn() {
  if (epoch !== sessionEpoch()) unsaved.clear()
  epoch = sessionEpoch()
}

async function save(): Promise<unknown> {
  const session = sessionEpoch()
  while (unsaved.size && session === sessionEpoch()) {
    sent = unsaved
    unsaved = new Map()
    try {
      await addOrUpShopCartApi({ goods: [...sent.values()].map(shopCartGoods) }, { timeout: TIMEOUT })
    } catch (failure) {
      if (session === sessionEpoch()) unsaved = new Map([...sent, ...unsaved])
      console.error('保存购物车失败:', failure)
      return failure
    }
  }
}

/**
 * Lets every change reach the member's cart on the server, one request at a time. Whoever reads that cart waits for it;
 * what couldn't be saved before is tried again. Gives the failure that keeps some of it back.
 */
export async function settleServerCart(): Promise<unknown> {
  clearTimeout(timer)
  timer = undefined
  keepOwn()
  await saving
  return (saving ??= save().finally(() => (saving = undefined)))
}

/** For the end of a page: what can't be saved is missing from the cart elsewhere. */
export async function leaveServerCart(): Promise<void> {
  const failure = await settleServerCart()
  if (failure) toast(failureText(failure, '更新购物车失败'))
}

/** What waits in the member's carts with the stores, every change included; a visitor has none. */
export async function findServerCart(place: MemberPlace): Promise<CartLine[]> {
  if (!(await isUserLoginOk())) return []
  await settleServerCart()
  const session = sessionEpoch()
  const lines = cartLines((await getShopCartPageApi(place)).data)
  if (session === sessionEpoch()) useCommonStore().foodLines = lines.length
  return lines
}

/** Saves lines with their new counts within a second, together with what changes until then. */
export function saveToServer(lines: CartLine[]): void {
  keepOwn()
  for (const line of lines) unsaved.set(line.key, line)
  timer ??= setTimeout(settleServerCart, PAUSE)
}

/** Lines from the server, with the counts that couldn't be saved there. */
export const withUnsaved = (lines: CartLine[]): CartLine[] =>
  lines.map(line => ({ ...line, number: unsaved.get(line.key)?.number ?? line.number }))

/** What has been bought, or counted anew elsewhere, is not to be put back. */
export function forgetUnsaved(goods: { id?: CartLine['goods']['id'] }[]): void {
  for (const key of goods.map(({ id }) => lineKey(id))) {
    unsaved.delete(key)
    sent.delete(key)
  }
}
