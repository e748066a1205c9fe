import { computed, shallowRef, watch } from 'vue'
import { mallRecord } from '@/api/answers'
import { getMallAddresses, getPlacedOrder, previewBalance, previewOrder } from '@/api/mallApi'
import { useRecord } from '@/components/pagedList'
import { ADDRESS_CHANGED } from '@/domain/address'
import { asMallMember } from '@/domain/session'
import { tellFailure, toast } from '@/platform/feedback'
import { getStorage, setStorage } from '@/platform/storage'
import { useIsHere, usePage, useSayHere } from '@/runtime'
import type { MallAddress, PlacedOrder } from '@/types'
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
import { findOrdered } from './ordered'
import { leaveEmptyCart } from './sentOrders'

const none: Choices = { storeCoupons: {}, platformCoupon: '', freightCoupons: '', points: 0 }

type Load = (wanted: Choices, known: MallCheckout['stores']) => Promise<MallCheckout>

/** What an order is and costs: its newest price, with the choices that it was asked for. */
export function useCheckout(purchase: MallPurchase, notes: Notes) {
  const page = usePage()
  const isHere = useIsHere()
  const sayHere = useSayHere()
  const placed = shallowRef<PlacedOrder>()
  /** Where it is to go before it has a price. The mall may refuse just that address. */
  const aimed = shallowRef<MallAddress>()

  /** The address that was chosen last, or the default one. A balance goes where its order goes. */
  async function findAddress(): Promise<MallAddress | undefined> {
    const answer = await lookUp(getMallAddresses)
    const addresses = listOf(mallRecord({ ...answer, msg: '获取地址错误' }))
    const { isBalance } = purchase
    const chosen = notes.addressId ?? (isBalance ? undefined : getStorage('addressId'))
    const usual = isBalance ? undefined : (addresses.find(({ isDefault }) => num(isDefault) === 1) ?? addresses[0])
    return (
      addresses.find(({ addressId }) => String(addressId) === String(chosen)) ?? usual ?? placed.value?.memberAddress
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
    const found = readCheckout(withPoints(record ?? {}, placed.value), asked, isFirst)
    // Nobody can agree to an order that doesn't say what is in it.
    if (!found.stores.length) throw {}
    // The coupons of a first one are the mall's own choice.
    const reckoned = isFirst ? { ...found.choices, points: asked.points } : asked
    const isReckonedAnew = hasLapsed(reckoned, found) || takesTooMany(asked, found)
    return isReckonedAnew ? preview(found.choices, found.stores) : found
  }

  /** Says what is no longer as the member has chosen it. */
  function tellChange(wanted: Choices, found: MallCheckout) {
    const dropped = droppedFrom(wanted, found)
    if (dropped) sayHere(() => toast(`所选${dropped}已不可用，价格已更新`))
    else if (isMoved(wanted, found)) sayHere(() => toast(ADDRESS_CHANGED))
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
    const address = (aimed.value = await findAddress())
    const first = await preview({ ...none, address, points: num(placed.value?.integral) }, [], true)
    // An order tells only what its points were worth.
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
  /** What the member has chosen and the mall hasn't priced yet. */
  const pending = shallowRef<Choices>()
  const choices = computed(() => pending.value ?? checkout.value?.choices ?? { ...none, address: aimed.value })
  const note = (chosen: Choices) => void (checkout.value && (notes.chosen = { ...chosen, address: undefined }))
  watch(choices, note, { flush: 'sync' })

  const newest = latest()
  /** The price that was asked for last. */
  let asked: Promise<void> = Promise.resolve()

  /** Without an answer the choices go back to those that have a price; for whoever is elsewhere, once they have returned. */
  function ask(wanted: Choices, load: Load): Promise<void> {
    pending.value = wanted
    const take = (found: MallCheckout) => {
      // They may have chosen another address since.
      const shown = choices.value
      pending.value = undefined
      checkout.value = found
      tellChange(shown, found)
    }
    asked = newest(load(wanted, checkout.value!.stores), take).catch(failure => {
      if (page.state.visible) pending.value = undefined
      if (isRefusal(failure)) notes.addressId = checkout.value!.choices.address?.addressId
      throw failure
    })
    return asked
  }

  const choose = (change: Partial<Choices>) =>
    void ask({ ...choices.value, ...change }, preview).catch(failure => page.state.visible && tellFailure(failure))

  /** Asks for all that may have changed. `isOther`: other goods are in it, for which the mall chooses the coupons again. */
  const renew = (isOther = false): Promise<void> =>
    ask(choices.value, async (wanted, known) => {
      await asMallMember()
      return preview({ ...wanted, address: await findAddress() }, isOther ? [] : known, isOther)
    })

  /** Its price comes when the page shows again. */
  function chooseAddress(address: MallAddress) {
    notes.addressId = address.addressId
    setStorage('addressId', address.addressId)
    if (checkout.value) pending.value = { ...choices.value, address }
  }

  return {
    checkout,
    frame,
    reload,
    placed,
    choices,
    pending,
    choose,
    chooseAddress,
    renew,
    /** Waits for the price that is being asked for, and asks again for one that got lost. */
    priced: () => asked.catch(() => renew()),
  }
}
