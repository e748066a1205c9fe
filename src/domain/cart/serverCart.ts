import { addOrUpShopCartApi, getShopCartPageApi, type updateShopCartApi } from '@/api/lzApi'
import { type MemberPlace, placeSent } from '@/domain/location'
import { isUserLoginOk } from '@/domain/session'
import { toast } from '@/platform/feedback'
import { ofThisSession, thisSession, useCommonStore } from '@/store'
import { failureText } from '@/utils/failures'
import { menuCart } from './cart'
import { cartLines, lineKey, shopCartGoods, type CartLine } from './lines'

const PAUSE = 1000
/**
 * In milliseconds. The server's cart can't be loaded while a save is running, so a save without an answer is given up
 * after this time. Its lines are sent again with the next save.
 */
const TIMEOUT = 10_000

/** Cart lines whose present number of pieces the server doesn't know yet, by their key. */
const unsaved = new Map<string, CartLine>()
/**
 * Resolves when earlier payments with an unknown outcome are checked and the requests of `changeServerCart` answered.
 * Each save waits for this: otherwise it could put paid or removed goods back into the cart.
 */
let looking: Promise<unknown> = Promise.resolve()
let isTheirs = thisSession()
let timer: ReturnType<typeof setTimeout> | undefined
let saving: Promise<unknown> | undefined

/** Grows with every change and every request, and so tells which came first: an answer must not undo a later change. */
let moment = 0
/** The `moment` at which each line last changed, by its key. */
const changes = new Map<string, number>()

function noteChange(keys: string[]) {
  moment++
  for (const key of keys) changes.set(key, moment)
}

/** Forgets the unsaved lines of a former member, which would get into the present member's cart. */
function keepOwn() {
  if (!isTheirs()) unsaved.clear()
  isTheirs = thisSession()
}

/** Sends all unsaved lines together or, if refused, one by one, so that only the lines at fault stay unsaved. */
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
      if (lines.length === 1) refused.add(lines[0]!)
    }
  }
  return refused.size ? failure : undefined
}

/**
 * Saves all unsaved lines to the member's cart on the server, also lines that an earlier request failed to save. Sends
 * one request at a time. Must be awaited before that cart is loaded. If some lines can't be saved, gives the failure.
 */
export async function settleServerCart(): Promise<unknown> {
  clearTimeout(timer)
  timer = undefined
  keepOwn()
  await looking
  await saving
  return (saving ??= save().finally(() => (saving = undefined)))
}

/** Saves the cart when a page closes. If that fails, tells the member, since other pages then lack these goods. */
export async function leaveServerCart(): Promise<void> {
  const failure = await settleServerCart()
  if (failure) toast(failureText(failure, '更新购物车失败'))
}

/** Saves all changes and then loads the member's cart from the server. Gives an empty one for a visitor. */
export async function findServerCart(place: MemberPlace): Promise<CartLine[]> {
  if (!(await isUserLoginOk())) return []
  const takeCounts = await askForCounts()
  const isOpen = thisSession()
  const asked = moment
  const lines = cartLines((await getShopCartPageApi(placeSent(place))).data)
  takeCounts(lines)
  if (isOpen() && asked >= counted) countFood(lines.length, asked)
  return lines
}

/** The `moment` at which the app itself set the number on the cart tab, or asked the server for this number. */
let counted = 0

/** Sets the number of food lines on the cart tab. Answers to earlier requests no longer change it. */
export function countFood(lines: number, since = ++moment): void {
  counted = since
  useCommonStore().foodLines = lines
}

/**
 * Saves how many pieces these lines have by now. One request is sent for all changes within a second. It waits for
 * `look`, which finds out whether some of these goods have been paid for.
 */
export function saveToServer(lines: CartLine[], look?: Promise<unknown>): void {
  keepOwn()
  for (const line of lines) unsaved.set(line.key, line)
  noteChange(lines.map(({ key }) => key))
  looking = Promise.all([looking, look])
  timer ??= setTimeout(settleServerCart, PAUSE)
}

/**
 * Call this before a request whose answer contains the numbers of pieces in the server's cart. It gives a function that
 * copies these numbers into `menuCart`, except for goods that were changed, paid for or loaded again after the request.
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

/** Forgets unsaved changes to goods that have since been paid for, changed or deleted: a save would undo that. */
export function forgetUnsaved(goods: { id?: CartLine['goods']['id'] }[]): void {
  const keys = goods.map(({ id }) => lineKey(id))
  for (const key of keys) unsaved.delete(key)
  noteChange(keys)
}

/**
 * Sends changed or deleted lines to the server at once, so that the cart tab can tell whether this has succeeded. Until
 * the answer comes, the server's cart isn't loaded.
 */
export function changeServerCart(lines: CartLine[], send: typeof updateShopCartApi) {
  forgetUnsaved(lines.map(({ goods }) => goods))
  const sendAsOwn = ofThisSession(send)
  // A save that is under way may still carry the former numbers, and must not arrive after this change.
  const change = Promise.resolve(saving).then(() =>
    sendAsOwn({ goods: lines.map(shopCartGoods) }, { timeout: TIMEOUT }),
  )
  looking = Promise.all([looking, change.catch(() => {})])
  return change
}
