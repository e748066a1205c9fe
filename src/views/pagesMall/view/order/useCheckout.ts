import { computed, shallowRef, watch } from 'vue'
import { mallRecord } from '@/api/answers'
import { getMallAddresses, getPreparedOrder, previewBalance, previewOrder } from '@/api/mallApi'
import { useRecord } from '@/components/pagedList'
import { ADDRESS_CHANGED } from '@/domain/address'
import { asMallMember } from '@/domain/session'
import { tellFailure, toast } from '@/platform/feedback'
import { getStorage, setStorage } from '@/platform/storage'
import { useIsHere, usePage, useSayHere } from '@/runtime'
import type { MallAddress, PreparedOrder } from '@/types'
import { isRefusal, lookUp } from '@/utils/failures'
import { latest } from '@/utils/latest'
import { listOf, num } from '@/utils/values'
import {
  type Choices,
  droppedFrom,
  hasLapsed,
  isMoved,
  type MallCheckout,
  type MallPurchase,
  type Notes,
  previewRequest,
  readCheckout,
  takesTooMany,
  withPoints,
} from './checkout'
import { findOrdered } from './balance'
import { leaveEmptyCart } from './sentOrders'

const none: Choices = { storeCoupons: {}, platformCoupon: '', freightCoupons: '', points: 0 }

type Load = (wanted: Choices, known: MallCheckout['stores']) => Promise<MallCheckout>

/** The order that the member is about to place: its goods, its newest price, and the choices that the price is for. */
export function useCheckout(purchase: MallPurchase, notes: Notes) {
  const page = usePage()
  const isHere = useIsHere()
  const sayHere = useSayHere()
  const prepared = shallowRef<PreparedOrder>()
  /** The address in the first request for a price. If the mall refuses it, the page still lets the member change it. */
  const aimed = shallowRef<MallAddress>()

  /** The address that the member chose last, or their default one. For a balance, at first the order's own address. */
  async function findAddress(): Promise<MallAddress | undefined> {
    const answer = await lookUp(getMallAddresses)
    const addresses = listOf(mallRecord({ ...answer, msg: '获取地址错误' }))
    const { isBalance } = purchase
    const chosen = notes.addressId ?? (isBalance ? undefined : getStorage('addressId'))
    const usual = isBalance ? undefined : (addresses.find(({ isDefault }) => num(isDefault) === 1) ?? addresses[0])
    return (
      addresses.find(({ addressId }) => String(addressId) === String(chosen)) ?? usual ?? prepared.value?.memberAddress
    )
  }

  async function preview(asked: Choices, known: MallCheckout['stores'], isFirst = false): Promise<MallCheckout> {
    const ask = purchase.isBalance ? previewBalance : previewOrder
    const request = previewRequest(purchase, { stores: known, choices: asked }, notes, isFirst)
    const answer = lookUp(() => ask(request)).then(mallRecord)
    const record = await answer.catch(async failure => {
      if (purchase.isCart && isRefusal(failure)) await leaveEmptyCart(isHere)
      throw failure
    })
    const found = readCheckout(withPoints(record ?? {}, prepared.value), asked, isFirst)
    // An answer without goods counts as a failure: the member couldn't see what they order.
    if (!found.stores.length) throw {}
    // In the first preview, the shops' coupons are valid: the mall has chosen them. Only the points can be invalid.
    const reckoned = isFirst ? { ...found.choices, points: asked.points } : asked
    const isReckonedAnew = hasLapsed(reckoned, found) || takesTooMany(asked, found)
    return isReckonedAnew ? preview(found.choices, found.stores) : found
  }

  /** Tells the member which of their coupons and points are no longer valid, or else that the address has changed. */
  function tellChange(wanted: Choices, found: MallCheckout) {
    const dropped = droppedFrom(wanted, found)
    if (dropped) sayHere(() => toast(`所选${dropped}已不可用，价格已更新`))
    else if (isMoved(wanted, found)) sayHere(() => toast(ADDRESS_CHANGED))
  }

  async function begin(): Promise<MallCheckout> {
    await asMallMember()
    if (purchase.isPrepared)
      prepared.value = mallRecord(await getPreparedOrder({ orderSn: purchase.orderSn }), '获取订单详情失败')
    const ordered = purchase.isBalance ? await findOrdered(purchase.orderSn) : undefined
    if (ordered && !notes.isContinued) {
      Object.assign(notes, ordered.notes, { isContinued: true })
      if (ordered.lacksInvoice) toast('发票抬头获取失败，如需发票请重新选择')
    }
    const address = (aimed.value = await findAddress())
    const first = await preview({ ...none, address, points: num(prepared.value?.integral) }, [], true)
    // The order doesn't say how many points it uses, only how much money they are worth.
    const points = Math.round(num(ordered?.order.integralCashAmount) * num(first.preview.integralScale))
    const chosen = notes.chosen ?? (points ? { points } : undefined)
    if (!chosen) return first
    const storeCoupons = { ...first.choices.storeCoupons, ...notes.chosen?.storeCoupons }
    const wanted = { ...first.choices, ...chosen, address, storeCoupons }
    const found = await preview(wanted, first.stores)
    tellChange(wanted, found)
    return found
  }

  const { record: checkout, frame, reload } = useRecord(begin)
  /** The member's newest choices, until the mall has answered with their price. */
  const pending = shallowRef<Choices>()
  const choices = computed(() => pending.value ?? checkout.value?.choices ?? { ...none, address: aimed.value })
  const note = (chosen: Choices) => void (checkout.value && (notes.chosen = { ...chosen, address: undefined }))
  watch(choices, note, { flush: 'sync' })

  const newest = latest()
  /** The newest request for a price. */
  let pricing: Promise<void> = Promise.resolve()

  /**
   * Shows the `wanted` choices at once and asks for their price. If that fails, shows the former choices again. If it
   * fails while the page isn't in view, the new choices stay, and the app asks again when the member returns.
   */
  function askPrice(wanted: Choices, load: Load): Promise<void> {
    pending.value = wanted
    const take = (found: MallCheckout) => {
      // The member may have chosen another address since this price was asked for.
      const shown = choices.value
      pending.value = undefined
      checkout.value = found
      tellChange(shown, found)
    }
    pricing = newest(load(wanted, checkout.value!.stores), take).catch(failure => {
      if (page.state.visible) pending.value = undefined
      if (isRefusal(failure)) notes.addressId = checkout.value!.choices.address?.addressId
      throw failure
    })
    return pricing
  }

  const choose = (change: Partial<Choices>) =>
    void askPrice({ ...choices.value, ...change }, preview).catch(failure => page.state.visible && tellFailure(failure))

  /** Loads the address and the price again. `isOther`: the goods have changed, so the mall chooses new coupons. */
  const renew = (isOther = false): Promise<void> =>
    askPrice(choices.value, async (wanted, known) => {
      await asMallMember()
      return preview({ ...wanted, address: await findAddress() }, isOther ? [] : known, isOther)
    })

  /** Called when the member has chosen an address on another page. The price for it loads when they return. */
  function chooseAddress(address: MallAddress) {
    notes.addressId = address.addressId
    setStorage('addressId', address.addressId)
    if (checkout.value) pending.value = { ...choices.value, address }
  }

  return {
    checkout,
    frame,
    reload,
    prepared,
    choices,
    pending,
    choose,
    chooseAddress,
    renew,
    /** Waits for the newest request for a price. If it fails, asks for the price again. */
    priced: () => pricing.catch(() => renew()),
  }
}
