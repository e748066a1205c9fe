import { addOrUpShopCartApi, getShopCartPageApi, type updateShopCartApi } from '@/api/lzApi'
import type { MemberPlace } from '@/domain/location'
import { isUserLoginOk } from '@/domain/session'
import { toast } from '@/platform/feedback'
import { ofThisSession, thisSession, useCommonStore } from '@/store'
import { failureText } from '@/utils/failures'
import { menuCart } from './cart'
import { cartLines, lineKey, shopCartGoods, type CartLine } from './lines'

const PAUSE = 1000
/** Whoever reads the cart waits for a save, so one that hangs gives up early. Its counts go out with the next one. */
const TIMEOUT = 10_000

/** Lines with counts that the server doesn't know yet, by their key. */
const unsaved = new Map<string, CartLine>()
/**
 * Looks for payments that nobody has heard of yet, and changes that the cart sends by itself. No save gets ahead of them
 * and puts back what they have taken out.
 */
let looking: Promise<unknown> = Promise.resolve()
let isTheirs = thisSession()
let timer: ReturnType<typeof setTimeout> | undefined
let saving: Promise<unknown> | undefined

/** When each line was last set, by the order of what happens to them: no answer undoes what is newer than its question. */
let moment = 0
const changes = new Map<string, number>()

function noteChange(keys: string[]) {
  moment++
  for (const key of keys) changes.set(key, moment)
}

/** What another member has counted is nobody's any more. */
function keepOwn() {
  if (!isTheirs()) unsaved.clear()
  isTheirs = thisSession()
}

/** What is refused together is tried again one by one, so that only what is to blame stays behind. */
async function save(): Promise<unknown> {
  const isOpen = thisSession()
  const refused = new Set<CartLine>()
  let failure: unknown
  while (isOpen()) {
    const waiting = [...unsaved.values()].filter(line => !refused.has(line))
    const lines = failure ? waiting.slice(0, 1) : waiting
    if (!lines.length) break
    try {
      await addOrUpShopCartApi({ goods: lines.map(shopCartGoods) }, { timeout: TIMEOUT })
      const saved = lines.filter(line => unsaved.get(line.key) === line).map(({ key }) => key)
      for (const key of saved) unsaved.delete(key)
      noteChange(saved)
    } catch (error) {
      console.error('保存购物车失败:', error)
      if (!failureText(error)) return error
      failure = error
      if (lines.length === 1) refused.add(lines[0])
    }
  }
  return refused.size ? failure : undefined
}

/**
 * Lets every change reach the member's cart on the server, one request at a time. Whoever reads that cart waits for it;
 * what couldn't be saved before is tried again. Gives the failure that keeps some of it back.
 */
export async function settleServerCart(): Promise<unknown> {
  clearTimeout(timer)
  timer = undefined
  keepOwn()
  await looking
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
  const takeCounts = await askForCounts()
  const isOpen = thisSession()
  const asked = moment
  const lines = cartLines((await getShopCartPageApi(place)).data)
  takeCounts(lines)
  if (isOpen() && asked >= counted) countFood(lines.length, asked)
  return lines
}

/** The question or the change that the number of lines is known from. */
let counted = 0

/** For the badge. An answer to an earlier question doesn't undo it. */
export function countFood(lines: number, since = ++moment): void {
  counted = since
  useCommonStore().foodLines = lines
}

/**
 * Saves lines with their new counts within a second, together with what changes until then, but waits for `look`, which
 * finds out what has been paid for.
 */
export function saveToServer(lines: CartLine[], look?: Promise<unknown>): void {
  keepOwn()
  for (const line of lines) unsaved.set(line.key, line)
  noteChange(lines.map(({ key }) => key))
  looking = Promise.all([looking, look])
  timer ??= setTimeout(settleServerCart, PAUSE)
}

/**
 * Comes before a question whose answer names counts. Gives what lets the menus' cart go by them, but for what has been
 * counted, paid for or told by a newer answer since.
 */
export async function askForCounts(): Promise<(lines: CartLine[]) => void> {
  await settleServerCart()
  const asked = ++moment
  const isOpen = thisSession()
  return lines => {
    if (!isOpen()) return
    const news = lines.filter(({ key }) => !unsaved.has(key) && (changes.get(key) ?? 0) < asked)
    for (const { key } of news) changes.set(key, asked)
    menuCart.fill(news)
  }
}

/** What has been bought, or counted anew elsewhere, is not to be put back. */
export function forgetUnsaved(goods: { id?: CartLine['goods']['id'] }[]): void {
  const keys = goods.map(({ id }) => lineKey(id))
  for (const key of keys) unsaved.delete(key)
  noteChange(keys)
}

/** A change that the cart sends by itself, to tell what comes of it. Whoever reads the cart waits for it, too. */
export function changeServerCart(lines: CartLine[], send: typeof updateShopCartApi) {
  forgetUnsaved(lines.map(({ goods }) => goods))
  const sendAsOwn = ofThisSession(send)
  // A save that is on its way may still have the former counts.
  const change = Promise.resolve(saving).then(() =>
    sendAsOwn({ goods: lines.map(shopCartGoods) }, { timeout: TIMEOUT }),
  )
  looking = Promise.all([looking, change.catch(() => {})])
  return change
}
