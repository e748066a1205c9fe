import { mallRecord } from '@/api/answers'
import { getMallAddresses, getMallCart, getMallOrder } from '@/api/mallApi'
import { mallCartLines } from '@/domain/mallCart'
import {
  findNewestOrders,
  findOrderPaidBy,
  isReaddressed,
  mallOrderStates,
  mallOrderTypes,
  readdress,
} from '@/domain/mallOrder'
import { paymentMemory } from '@/domain/pay'
import type { MallAddress, MallOrderSummary } from '@/types'
import { MD5 } from '@/utils/digest'
import { askedAgain, inTime, isRefusal } from '@/utils/failures'
import { listOf, num } from '@/utils/values'
import {
  type MallCheckout,
  type MallPurchase,
  needsAddress,
  type Notes,
  parcelText,
  piecesOf,
  piecesText,
} from './checkout'
import { entriesText } from './components/reserve'
import { notesText, receiverText } from './ordered'

/** How far an order has come whose outcome isn't known yet. */
export interface Placing {
  /** Its number among those that outlive their checkout. */
  id?: number
  /** What is in it, by which it is told from those of another phone; nothing as long as it hasn't been sent. */
  goods?: string
  /** What is to be paid for it. */
  amount?: number
  /** The payments that stood in the list of orders before this one was sent, unless the list couldn't be had. */
  before?: string[]
  /** Until then it may still arrive, though the list of orders doesn't have it. */
  doubtEnds?: number
  /** Once it has a payment, it is this order and no other. */
  paySn?: string
  /** The mall has said that it is made, and the statistics have it. */
  isMade?: boolean
  /** Where it goes, if it is brought, unreadable like all that its member has told. */
  destination?: string
  /** Where they want it instead, as long as the mall hasn't taken that. */
  wanted?: { addressId?: MallAddress['addressId']; destination?: string }
  /** A change of its address has gone out, and nobody knows whether it has arrived. */
  isMoving?: boolean
  /** What the shop was told of its buyer. */
  told?: string
  /** Its invoice and its remarks. */
  notes?: string
  /** Its coupons and points. */
  chosen?: Notes['chosen']
  /** How it is bought where a group buys at another price: alone, or in which group. */
  group?: string
  /** What it holds was in the cart. */
  isCart?: boolean
}

const sealed = (text?: string) => (text ? MD5(text) : undefined)

export const sealNotes = (notes: Notes): string => MD5(notesText(notes))

/** Where the member wants an order that goes elsewhere. */
export function wantedOf({ destination: known, isMoving }: Placing, address?: MallAddress): Pick<Placing, 'wanted'> {
  const destination = sealed(address && parcelText(address))
  const isThere = !known || !destination || (destination === known && !isMoving)
  return { wanted: isThere ? undefined : { addressId: address?.addressId, destination } }
}

/** What tells an order from others. `entries`: what its shop wants to know of the buyer. */
export const marksOf = (
  { isAlone, spellTeamId, isCart }: MallPurchase,
  checkout: MallCheckout,
  entries: string,
): Placing => ({
  isCart,
  goods: piecesOf(checkout.stores).join(),
  destination: needsAddress(checkout) ? sealed(parcelText(checkout.choices.address)) : undefined,
  told: sealed(entries),
  group: num(checkout.preview.promotionType) === mallOrderTypes.group ? [isAlone, spellTeamId].join() : undefined,
})

/** Orders that haven't led to their cashier, for whoever leaves the checkout and comes back to it by another way. */
const memory = paymentMemory<Placing>('mallCheckout')

/** Who buys the same again so soon means the order that they know nothing of. */
const SOON = 10 * 60_000

export const isSame =
  (one: Placing) =>
  (other: Placing): boolean =>
    one.goods === other.goods &&
    one.group === other.group &&
    one.told === other.told &&
    [other.destination, other.wanted?.destination ?? other.destination].includes(one.destination)

/** Adds an order that is being sent. Of an earlier one like it, its member knows, and another one has emptied the cart. */
export function keepOpen(order: Placing): number {
  const over = memory.all().filter(kept => isSame(order)(kept) || Date.now() - kept.id > SOON)
  memory.forget(...over.map(({ id }) => id))
  if (order.isCart) for (const { id } of memory.all()) memory.note(id, { isCart: false })
  return memory.keep(order)
}

/** A payment that is known belongs to none of the others. */
export function noteOpen(id: number, news: Placing): void {
  memory.note(id, news)
  if (!news.paySn) return
  for (const other of memory.all())
    if (other.id !== id && other.before) memory.note(other.id, { before: [...other.before, news.paySn] })
}

export const closeOpen = memory.forget

/** Whether its member hasn't heard yet that an order is made. */
export const isNews = (id: number): boolean => memory.all().some(order => order.id === id && !order.isMade)

/** Lets an order that is made go to an address, and gives what is known of it then; nothing while that isn't possible. */
export async function redirectParcel(
  placing: Placing,
  address?: MallAddress,
  known?: MallOrderSummary,
): Promise<Placing | undefined> {
  const destination = sealed(address && parcelText(address))
  if (placing.destination && destination && (placing.isMoving || destination !== placing.destination)) {
    const order = known ?? (await findOrderPaidBy(placing.paySn!))
    if (!order?.orderSn) return undefined
    placing.isMoving = true
    if (placing.id) memory.note(placing.id, { isMoving: true })
    const answer = await readdress(order, address!)
    if (answer) mallRecord(answer)
  }
  return {
    destination: placing.destination && (destination ?? placing.destination),
    wanted: undefined,
    isMoving: undefined,
  }
}

/** Lets an order go where its member has wanted it, unless they have sent it elsewhere since. */
async function bringTo(order: Placing, addressId?: MallAddress['addressId']): Promise<boolean> {
  const made = await findOrderPaidBy(order.paySn!)
  if (!made) return false
  if (isReaddressed(made) || (!order.isMoving && (await findTold(made)).destination !== order.destination)) return true
  const addresses = listOf(mallRecord(await getMallAddresses()))
  const address = addresses.find(known => String(known.addressId) === String(addressId))
  return !!address && !!(await redirectParcel(order, address, made))
}

/** Whoever sees the cashier of an order knows of it. False as long as it doesn't go where they want it. */
export async function closePaidBy(paySn?: string): Promise<boolean> {
  const order = memory.all().find(kept => kept.paySn === paySn)
  try {
    if (order?.wanted && !(await bringTo(order, order.wanted.addressId))) return false
  } catch (failure) {
    if (!isRefusal(failure)) throw failure
    closeOpen(order!.id)
    return false
  }
  if (order) closeOpen(order.id)
  return true
}

/** Whether nothing is chosen in the cart any more. */
export const isCartEmptied = async (): Promise<boolean> =>
  mallCartLines(mallRecord(await getMallCart())).every(({ isChecked }) => !num(isChecked))

/** Whether an order in the list may be the one that has been sent. Any may be an older one where the list wasn't known. */
const mayBe =
  ({ goods, before, paySn: known }: Placing) =>
  ({ paySn, orderProductListVOList }: MallOrderSummary): boolean => {
    if (known) return String(paySn) === known
    const bought = listOf(orderProductListVOList).filter(({ isGift }) => !num(isGift))
    const pieces = bought.map(({ productId, productNum }) => piecesText(productId, productNum))
    return !!before && !before.includes(String(paySn)) && pieces.sort().join() === goods
  }

/** What the mall has been told for an order. */
async function findTold({ orderSn }: MallOrderSummary) {
  const order = mallRecord(await getMallOrder({ orderSn })) ?? {}
  return { destination: sealed(receiverText(order)), told: sealed(entriesText(listOf(order.orderReserveList))) }
}

/** Finds an order that has been sent in the list of orders. Of several with the same goods, only the order itself tells. */
export async function findPlaced(placing: Placing): Promise<MallOrderSummary | undefined> {
  const orders = await inTime(askedAgain(findNewestOrders))
  const open = memory.all()
  const { before } = open.find(({ id }) => id === placing.id) ?? placing
  const found = orders.filter(mayBe({ ...placing, before }))
  const isForOther = ({ destination, told }: Placing) => destination !== placing.destination || told !== placing.told
  const others = open.filter(other => !other.paySn && other.goods === placing.goods && isForOther(other))
  if (placing.paySn || !others.length) return found[0]
  for (const order of found) {
    const { destination, told } = await findTold(order)
    const isTheirs = (other: Placing) => (other.destination ?? destination) === destination && other.told === told
    if (!others.some(isTheirs)) return order
  }
  return undefined
}

/** Whoever has paid or cancelled an order has seen it. One that costs nothing counts as paid from the start. */
const isUnseen = ({ amount }: Placing, state: number): boolean =>
  state === mallOrderStates.toPay ||
  (amount === 0 && ![mallOrderStates.cancelled, mallOrderStates.closed].includes(state))

/** An order that was sent a moment ago from another checkout, unless its member has dealt with it since. */
export async function findOpen(isSought: (order: Placing) => boolean): Promise<Placing | undefined> {
  const order = memory.all().findLast(kept => isSought(kept) && Date.now() - kept.id < SOON)
  if (!order) return undefined
  const made = await findPlaced(order).catch(() => null)
  // Without the list, only the member can say whether to order again.
  if (made === null) return { ...order, before: undefined }
  const paySn = made?.paySn ?? order.paySn
  if (paySn) noteOpen(order.id, { paySn })
  const mayCome = !order.isMade && Date.now() < num(order.doubtEnds)
  if (made ? !isReaddressed(made) && isUnseen(order, num(made.orderState)) : mayCome) {
    const told = made && order.destination ? await findTold(made).catch(() => undefined) : undefined
    const { destination } = told ?? order
    // Whoever has sent it elsewhere has seen it.
    if ([order.destination, order.wanted?.destination].includes(destination)) return { ...order, paySn, destination }
  }
  closeOpen(order.id)
  return undefined
}
