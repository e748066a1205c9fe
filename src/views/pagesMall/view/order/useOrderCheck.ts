import { computed, ref, shallowRef, watch } from 'vue'
import { mallRecord, PURCHASE_REFUSED, refusalOf, toldAnswer } from '@/api/answers'
import { checkPurchase, checkSaleArea, previewBalance } from '@/api/mallApi'
import { usePopupFor } from '@/components/usePopupFor'
import { ADDRESS_UNSERVED } from '@/domain/address'
import { toast } from '@/platform/feedback'
import type { PurchaseRefusal, ReserveField } from '@/types'
import { lookUp } from '@/utils/failures'
import { latest } from '@/utils/latest'
import { listOf, num } from '@/utils/values'
import {
  agreementOf,
  checkRequest,
  isSentOut,
  isVirtual,
  type MallPurchase,
  needsAddress,
  type Notes,
  pickupObstacle,
  piecesOf,
} from './checkout'
import type { useCheckout } from './useCheckout'

/** The `state` of a refusal because goods can't be sent to the address. */
export const NOT_SERVED = 15
/** The `state` of the refusals that a popup explains. For the others, a toast is enough. */
const EXPLAINED = [1, 2, 3, 4, 5, 7]

/** Checks whether an order can be placed, and tells the member if something prevents it. */
export function useOrderCheck(
  { checkout, prepared, renew }: ReturnType<typeof useCheckout>,
  purchase: MallPurchase,
  notes: Notes,
  /** Gives the entries in the form for virtual goods. If one is missing or wrong, shows a toast and gives nothing. */
  collect: () => ReserveField[] | undefined,
) {
  const refusal = usePopupFor<PurchaseRefusal>()
  /** Names the goods that can't be sent to the address; undefined if there are none or the mall hasn't answered. */
  const unserved = shallowRef<PurchaseRefusal>()

  /** The goods and the address of an order that a courier brings; undefined for any other order. */
  const delivery = computed(() => {
    const { choices: { address } = {}, stores = [] } = checkout.value ?? {}
    if (!checkout.value || !address || !isSentOut(checkout.value)) return undefined
    return { addressId: address.addressId, addressJsonStr: JSON.stringify(address), products: piecesOf(stores).join() }
  })
  const newest = latest()
  let deliveryCheck: Promise<void> = Promise.resolve()

  function checkDelivery(): Promise<void> {
    unserved.value = undefined
    if (!delivery.value) return (deliveryCheck = Promise.resolve())
    const { products, ...address } = delivery.value
    const sent = purchase.isCart ? address : { ...address, products }
    const answer = lookUp(() => checkSaleArea(sent)).then(toldAnswer)
    deliveryCheck = newest(answer, ({ data = {} }) => void (num(data.state) === NOT_SERVED && (unserved.value = data)))
    return deliveryCheck
  }
  watch(
    () => JSON.stringify(delivery.value),
    () => void checkDelivery().catch(console.error),
    { flush: 'sync' },
  )

  /**
   * Why the button for ordering is disabled; empty if it isn't. If only some goods can't be sent to the address, a
   * popup offers to leave them out. In a prepared order, the place to collect goods is already settled.
   */
  const obstacle = computed(() => {
    const count = checkout.value?.stores.reduce((sum, { productList }) => sum + listOf(productList).length, 0)
    if (unserved.value && listOf(unserved.value.productList).length === count) return ADDRESS_UNSERVED
    return prepared.value ? '' : pickupObstacle(checkout.value?.stores ?? [])
  })
  /** Whether the page shows the `obstacle` in a tip. The member can close it. */
  const showsTip = ref(false)
  watch(obstacle, text => (showsTip.value = !!text))

  const explainDelivery = () =>
    unserved.value && !obstacle.value && refusal.open({ ...unserved.value, stateValue: '以下产品不支持当前地址配送' })
  watch(unserved, explainDelivery)

  const isAgreed = ref(false)
  const agreement = computed(() => agreementOf(checkout.value?.preview ?? {}))
  /** What the member has entered in the form for virtual goods. Sent with the order. */
  let reserveInfoList: ReserveField[] | undefined
  let checkId: string | undefined

  /** Whether the member has entered all that the order needs. If not, a toast says what is missing. */
  function isComplete(): boolean {
    const { preview, choices } = checkout.value!
    reserveInfoList = undefined
    if (needsAddress(checkout.value!) && !choices.address) {
      toast('请设置收货地址')
      return false
    }
    if (isVirtual(preview) && !purchase.isBalance) {
      reserveInfoList = collect()
      if (!reserveInfoList) return false
    }
    if (!agreement.value || isAgreed.value) return true
    toast(`请同意${agreement.value}!`)
    return false
  }

  /** Asks the mall whether it accepts the order as it is. If not, a popup or a toast says why. */
  async function isTaken(): Promise<boolean> {
    const ask = purchase.isBalance ? previewBalance : checkPurchase
    const request = checkRequest(purchase, checkout.value!, notes, reserveInfoList)
    const answer = await lookUp(() => ask(request))
    checkId = answer.data?.checkId
    // Load new prices only after the check: once the mall has sent them, its check no longer reports a change.
    if (answer.state !== PURCHASE_REFUSED) {
      mallRecord(answer)
      if (purchase.isCart) await renew()
      return true
    }
    if (purchase.isCart) await renew().catch(console.error)
    const reason = refusalOf(answer)
    if (EXPLAINED.includes(num(reason.state))) refusal.open(reason)
    else toast(reason.stateValue)
    return false
  }

  /** Whether the order can be placed. If somebody else has put it together, only the delivery is left to check. */
  async function mayGo(): Promise<boolean> {
    await deliveryCheck.catch(checkDelivery)
    explainDelivery()
    if (obstacle.value || unserved.value) return false
    return !!prepared.value || (isComplete() && isTaken())
  }

  return {
    refusal,
    obstacle,
    showsTip,
    agreement,
    isAgreed,
    mayGo,
    checked: () => ({ reserveInfoList, checkId }),
  }
}
