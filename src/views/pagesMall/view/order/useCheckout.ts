import { computed, ref, shallowRef, watch } from 'vue'
import { mallRecord, toldAnswer } from '@/api/answers'
import { checkSaleArea, getMallAddresses, getPlacedOrder, previewBalance, previewOrder } from '@/api/mallApi'
import { savedForOrder, savings } from '@/api/forOrders'
import { useRecord } from '@/components/pagedList'
import { ADDRESS, ADDRESS_CHANGED } from '@/domain/address'
import {
  ADDRESS_UNSERVED,
  chosenAddressId,
  findWanted,
  wantAddress,
  wantedAddress,
  type WantedAddress,
} from '@/domain/mallCart'
import { asMallMember } from '@/domain/session'
import { tellFailure, toast } from '@/platform/feedback'
import { type InvoiceChoice, useIsHere, usePage, useSayHere } from '@/runtime'
import type { MallAddress, PlacedOrder, PurchaseRefusal } from '@/types'
import { firstAnswer, insistedOn, inTime, isRefusal } from '@/utils/failures'
import { latest } from '@/utils/latest'
import { listOf, num } from '@/utils/values'
import {
  type Choices,
  droppedFrom,
  hasLapsed,
  isMoved,
  isSameChoice,
  isSentOut,
  needsAddress,
  type MallCheckout,
  type MallPurchase,
  type Notes,
  pickupObstacle,
  piecesOf,
  previewRequest,
  pricesOf,
  readCheckout,
  takesTooMany,
  withPoints,
} from './checkout'
import { findOrdered } from './ordered'

/** What stands against an order whose address isn't served. */
export const NOT_SERVED = 15

const none: Choices = { storeCoupons: {}, platformCoupon: '', freightCoupons: '', points: 0 }

const isSame =
  (id?: string | number) =>
  ({ addressId }: MallAddress) =>
    !!id && String(addressId) === String(id)

const withAddress = (checkout: MallCheckout, address?: MallAddress): MallCheckout => ({
  ...checkout,
  choices: { ...checkout.choices, address },
})

type Ask = (wanted: Choices, known: MallCheckout['stores'], isFirst?: boolean) => Promise<MallCheckout>

/**
 * An order before it is placed: its newest prices, with the choices that they were asked for. Once it is sent, its goods
 * may have left the cart, and nothing is priced anew until it is known that there is no order.
 */
export function useCheckout(purchase: MallPurchase, notes: Notes, isSent: () => boolean) {
  const page = usePage()
  const isHere = useIsHere()
  const sayHere = useSayHere()
  /** Nothing for whoever is elsewhere. */
  const tell = (failure: unknown) => void (page.state.visible && tellFailure(failure))
  const placed = shallowRef<PlacedOrder>()
  /** Where it is to go before it has a price. The mall may refuse just that address. */
  const aimed = shallowRef<MallAddress>()

  notes.openedAt ??= Date.now()
  const { openedAt } = notes
  notes.addressedAt ??= purchase.isBalance || purchase.isPlaced ? openedAt : 0

  /**
   * Where the member wants the order to go, as long as it doesn't go there. It begins with what was said last; what has an
   * address already goes to another one only when that was said from here.
   */
  function wantedHere(): WantedAddress | undefined {
    const wanted = wantedAddress()
    if (!wanted || wanted.since <= notes.addressedAt!) return undefined
    return wanted.checkout === openedAt || wanted.since <= openedAt ? wanted : undefined
  }

  /** Once it is known what comes of that address. */
  function settleAddress({ address = {} }: Choices) {
    const wanted = wantedHere()
    if (wanted && isSame(wanted.id)(address)) notes.addressedAt = wanted.since
  }

  /** That address, or the one that was chosen for the order, else the one that was chosen last or the default one. */
  async function findAddress(chosen = notes.addressId): Promise<MallAddress | undefined> {
    const wanted = wantedHere()
    const answer = await (wanted ? insistedOn(getMallAddresses) : inTime(firstAnswer(getMallAddresses)))
    const addresses = listOf(mallRecord({ ...answer, msg: '获取地址错误' }))
    const found = wanted && findWanted(addresses, wanted)
    // A list without any lacks what has just been saved.
    if (wanted && !found && addresses.length) notes.addressedAt = wanted.since
    if (purchase.isBalance || isSent()) return found ?? addresses.find(isSame(chosen))
    const former = addresses.find(isSame(chosen ?? chosenAddressId()))
    return found ?? former ?? addresses.find(({ isDefault }) => num(isDefault) === 1) ?? addresses[0]
  }

  async function preview(asked: Choices, known: MallCheckout['stores'] = [], isFirst = false): Promise<MallCheckout> {
    const ask = purchase.isBalance ? previewBalance : previewOrder
    const request = previewRequest(purchase, { stores: known, choices: asked }, notes, isFirst)
    const answer = insistedOn(() => ask(request)).then(mallRecord)
    // After a refusal the order goes where it went.
    answer.catch(failure => isRefusal(failure) && settleAddress(asked))
    const found = readCheckout(withPoints((await answer) ?? {}, placed.value), asked, isFirst)
    // Nobody can agree to an order that doesn't say what is in it.
    if (!found.stores.length) throw {}
    // The coupons of a first one are the mall's own choice.
    const reckoned = isFirst ? { ...found.choices, points: asked.points } : asked
    const isReckonedAnew = hasLapsed(reckoned, found) || takesTooMany(asked, found)
    return isReckonedAnew ? preview(found.choices, found.stores) : found
  }

  /** Tells what no longer counts of what the member has chosen. */
  function tellDropped(wanted: Choices, found: MallCheckout): boolean {
    const dropped = droppedFrom(wanted, found)
    if (dropped) sayHere(() => toast(`所选${dropped}已不可用，价格已更新`))
    return !!dropped
  }

  async function begin(): Promise<MallCheckout> {
    await asMallMember()
    if (purchase.isPlaced)
      placed.value = mallRecord(await getPlacedOrder({ orderSn: purchase.orderSn }), '获取订单详情失败')
    const ordered = purchase.isBalance ? await findOrdered(purchase.orderSn) : undefined
    if (ordered && !notes.isContinued) {
      Object.assign(notes, ordered.notes, { isContinued: true })
      if (ordered.lacksInvoice) toast('发票抬头获取失败，如需发票请重新选择')
    }
    const address = (aimed.value = (await findAddress()) ?? placed.value?.memberAddress)
    const given: Choices = { ...none, address, points: num(placed.value?.integral) }
    const first = await preview(given, [], true)
    // An order tells only what its points were worth.
    const points = Math.round(num(ordered?.order.integralCashAmount) * num(first.preview.integralScale))
    const chosen = notes.chosen ?? (points ? { points } : undefined)
    const storeCoupons = { ...first.choices.storeCoupons, ...notes.chosen?.storeCoupons }
    const wanted = chosen ? { ...first.choices, ...chosen, storeCoupons } : given
    const found = chosen ? await preview(wanted, first.stores) : first
    // What has been sent may have used them.
    if (!isSent()) tellDropped(wanted, found)
    return found
  }

  const { record: checkout, frame, reload } = useRecord(begin)
  /** What the member has chosen and the mall hasn't priced yet. */
  const pending = shallowRef<Choices>()
  const choices = computed(() => pending.value ?? checkout.value?.choices ?? { ...none, address: aimed.value })
  function note({ address, ...chosen }: Choices) {
    if (checkout.value) Object.assign(notes, { addressId: address?.addressId, chosen })
  }
  watch(choices, note, { flush: 'sync' })
  watch(checkout, found => found && settleAddress(found.choices), { flush: 'sync' })
  const newest = latest()
  let asking: Promise<unknown> | undefined
  /**
   * How often addresses, goods and prices may have changed, and how many of these changes are known to the price that is
   * asked for, and to the newest one.
   */
  let [changes, asked, priced] = [0, 0, 0]
  const isStale = () => changes > priced
  watch(savings, () => changes++, { flush: 'sync' })
  const isMisled = () => needsAddress(checkout.value!) && !!wantedHere()
  const isOutdated = () => isStale() || isMisled()

  /**
   * Asks for the prices of other choices. Without an answer the choices go back to those that have one; but for whoever is
   * elsewhere they stay, and are asked for again once they are back, where that is still possible.
   */
  function ask(wanted: Choices, load: Ask = preview): Promise<void> {
    pending.value = wanted
    asked = changes
    const take = (found: MallCheckout) => {
      priced = asked
      // Another address may have been chosen for what was sent.
      const isReaddressed = !!pending.value && pending.value !== wanted
      checkout.value = isReaddressed ? withAddress(found, pending.value!.address) : found
      if (!tellDropped(wanted, found) && isMoved(wanted, found) && isHere()) toast(ADDRESS_CHANGED)
    }
    function end(isPriced: boolean) {
      if (asking !== own) return
      asking = undefined
      if (isPriced || page.state.visible || isSent()) pending.value = undefined
    }
    const own: Promise<void> = newest(load(wanted, checkout.value!.stores), take).then(
      () => end(true),
      failure => {
        end(false)
        throw failure
      },
    )
    asking = own
    return own
  }

  const previewAnew: Ask = async (wanted, known, isFirst) => {
    await asMallMember()
    const address = (await findAddress(wanted.address?.addressId)) ?? placed.value?.memberAddress
    return preview({ ...wanted, address }, known, isFirst)
  }

  /** An address that is chosen comes fresh from the list, unless it has just been changed. */
  function choose(change: Partial<Choices>) {
    const load = (change.address ? isStale() : isOutdated()) ? previewAnew : preview
    void ask({ ...choices.value, ...change }, load).catch(failure =>
      isSent() ? sayHere(() => tellFailure(failure)) : tell(failure),
    )
  }

  /** `isOther`: other goods are in it than before, and the mall chooses its coupons again. */
  async function renew(isOther = false): Promise<void> {
    changes++
    const load: Ask = isOther ? wanted => previewAnew(wanted, [], true) : previewAnew
    if (!isSent()) await ask(choices.value, load)
  }

  /** When the member returns. `mayAsk`: nothing is on its way whose price they have agreed to. */
  async function renewOnReturn(mayAsk: () => boolean): Promise<void> {
    const former = asking
    await undefined
    changes++
    // An address that was chosen there is being priced, with all that has changed till now.
    if (asking !== former) asked = changes
    else if (mayAsk()) await renew()
  }

  let invoicedAt = openedAt
  /** Whether what is being written is meant for this order: whoever has chosen something else since means that. */
  const isMeant: Parameters<typeof savedForOrder>[0] = ({ name, id, since, isLost }) => {
    if (name !== ADDRESS) return since > invoicedAt
    // Of what there was already, or got lost, another one is meant only when it was written from here.
    const isForIt =
      since > Math.max(notes.addressedAt!, num(wantedAddress()?.since)) && (since > openedAt || !(id || isLost))
    return needsAddress(checkout.value!) && (isForIt || id === String(choices.value.address?.addressId))
  }

  function chooseInvoice({ invoice }: { invoice?: InvoiceChoice }, isLate = false) {
    notes.invoice = invoice
    if (!isLate) invoicedAt = Date.now()
  }

  /** Shows where what was sent is to go. Should there be no such order, the next one has another price. */
  function show(address?: MallAddress) {
    changes++
    checkout.value = withAddress(checkout.value!, address)
    if (pending.value) pending.value = { ...pending.value, address }
  }

  function chooseAddress(address: MallAddress) {
    wantAddress({ id: address.addressId, since: Date.now(), checkout: openedAt })
    if (!checkout.value) notes.addressId = address.addressId
    else if (isSent()) show(address)
    else choose({ address })
  }

  /** Waits for where the member wants the order to go. False when it would have gone elsewhere; it shows by then. */
  async function isAddressed(): Promise<boolean> {
    if (await savedForOrder(isMeant)) changes++
    if (pending.value || !isMisled()) return true
    const wanted = choices.value
    if (isSent()) show(await findAddress())
    else await ask(wanted, previewAnew)
    const isThere = !isMoved(wanted, checkout.value!)
    if (!isThere) toast(ADDRESS_CHANGED)
    return isThere
  }

  /** What can't be sent to the address; nothing as long as that isn't known. */
  const refusal = shallowRef<PurchaseRefusal>()
  const delivery = computed(() => {
    const { address } = checkout.value?.choices ?? {}
    if (!checkout.value || !address || !isSentOut(checkout.value)) return undefined
    return JSON.stringify({
      addressId: address.addressId,
      addressJsonStr: JSON.stringify(address),
      products: piecesOf(checkout.value.stores).join(),
    })
  })
  const newestCheck = latest()
  let checking: Promise<void> | undefined

  async function checkDelivery(): Promise<void> {
    refusal.value = undefined
    if (!delivery.value) return
    const { products, ...address } = JSON.parse(delivery.value)
    const asked = purchase.isCart ? address : { ...address, products }
    const answer = inTime(firstAnswer(() => checkSaleArea(asked)))
    await newestCheck(answer.then(toldAnswer), ({ data = {} }) => {
      if (num(data.state) === NOT_SERVED) refusal.value = data
    })
  }
  const startCheck = () => {
    const own = checkDelivery()
    checking = own
    own.catch(() => {
      if (checking === own) checking = undefined
    })
  }
  watch(delivery, startCheck, { flush: 'sync' })

  /** Nothing of the order can be sent there. */
  const isUnserved = computed(() => {
    const count = checkout.value?.stores.reduce((sum, { productList }) => sum + listOf(productList).length, 0)
    return !!refusal.value && listOf(refusal.value.productList).length === count
  })
  /** Why the order can't be placed as it is. Whoever has made one for the member has settled where it is collected. */
  const obstacle = computed(() => {
    if (isUnserved.value) return ADDRESS_UNSERVED
    return placed.value ? '' : pickupObstacle(checkout.value?.stores ?? [])
  })
  /** Says so until it is closed. */
  const showsTip = ref(false)
  watch(obstacle, text => (showsTip.value = !!text))

  /** The order as it shows, and whether its member has chosen something whose price they don't know yet. */
  const seenNow = () => ({
    ...checkout.value!,
    isChoosing: !!pending.value && !isSameChoice(pending.value, checkout.value!.choices),
  })

  /** A newer question may have taken the place of the one that is waited for. */
  async function newestPrice(): Promise<MallCheckout> {
    while (pending.value) await (asking ?? ask(pending.value, previewAnew))
    return checkout.value!
  }

  /**
   * Waits until what shows is what would be ordered, and asks anew where that may have changed, or in any case (`anew`);
   * rejects when it can't be had. False when it would go elsewhere, or when goods or price aren't those that the member has
   * agreed to, also since something that they have chosen no longer counts. `isReduced`: they have taken goods out of it,
   * and agree to the price of the others. `seen`: what showed when they tapped.
   */
  async function settle({ anew = false, isReduced = false, seen = seenNow() } = {}): Promise<boolean> {
    const wanted = choices.value
    // Nobody agrees to a freight that they haven't seen.
    const most = isMoved(wanted, checkout.value!) ? num(checkout.value!.preview.totalAmount) : Infinity
    if (await savedForOrder(isMeant)) changes++
    await newestPrice()
    if (isOutdated() || anew) await ask(choices.value, isOutdated() ? previewAnew : preview)
    // Another app may have been in front since.
    if (isStale()) await ask(choices.value, previewAnew)
    const found = await newestPrice()
    if (!checking) startCheck()
    await checking
    if (droppedFrom(wanted, found)) return false
    if (isMoved(wanted, found)) {
      toast(ADDRESS_CHANGED)
      return false
    }
    const sum = num(found.preview.totalAmount)
    const isAgreed = seen.isChoosing
      ? pricesOf(found.stores).join() === pricesOf(seen.stores).join()
      : sum === num(seen.preview.totalAmount)
    const isPriceKnown = isReduced || (isAgreed && sum <= most)
    const [known, pieces] = [piecesOf(seen.stores), piecesOf(found.stores)]
    const isKnown = isReduced ? pieces.every(piece => known.includes(piece)) : pieces.join() === known.join()
    if (isPriceKnown && isKnown) return true
    if (isHere()) toast(`${isPriceKnown ? '商品' : '价格'}已更新，请确认后提交`)
    return false
  }

  return {
    checkout,
    frame,
    reload,
    placed,
    pending,
    choices,
    choose,
    chooseAddress,
    chooseInvoice,
    findAddress,
    isAddressed,
    renew,
    renewOnReturn,
    tell,
    seenNow,
    settle,
    refusal,
    isUnserved,
    obstacle,
    showsTip,
  }
}
