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

/** What stands against an order whose address isn't served. */
export const NOT_SERVED = 15
/** The refusals that a popup explains. */
const EXPLAINED = [1, 2, 3, 4, 5, 7]

/** Whether an order may go out, and what its member has to know of that. */
export function useOrderCheck(
  { checkout, placed, renew }: ReturnType<typeof useCheckout>,
  purchase: MallPurchase,
  notes: Notes,
  /** Gives what a buyer has to tell besides; nothing while something is missing there, of which it has told them. */
  collect: () => ReserveField[] | undefined,
) {
  const refusal = usePopupFor<PurchaseRefusal>()
  /** What can't be sent to the address; nothing as long as that isn't known. */
  const unserved = shallowRef<PurchaseRefusal>()

  /** What a courier brings where. */
  const delivery = computed(() => {
    const { choices: { address } = {}, stores = [] } = checkout.value ?? {}
    if (!checkout.value || !address || !isSentOut(checkout.value)) return undefined
    return { addressId: address.addressId, addressJsonStr: JSON.stringify(address), products: piecesOf(stores).join() }
  })
  const newest = latest()
  let asked: Promise<void> = Promise.resolve()

  function askDelivery(): Promise<void> {
    unserved.value = undefined
    if (!delivery.value) return (asked = Promise.resolve())
    const { products, ...address } = delivery.value
    const sent = purchase.isCart ? address : { ...address, products }
    const answer = lookUp(() => checkSaleArea(sent)).then(toldAnswer)
    asked = newest(answer, ({ data = {} }) => void (num(data.state) === NOT_SERVED && (unserved.value = data)))
    return asked
  }
  watch(
    () => JSON.stringify(delivery.value),
    () => void askDelivery().catch(console.error),
    { flush: 'sync' },
  )

  /** Why the order can't be placed as it is. Whoever has made one for the member has settled where it is collected. */
  const obstacle = computed(() => {
    const count = checkout.value?.stores.reduce((sum, { productList }) => sum + listOf(productList).length, 0)
    if (unserved.value && listOf(unserved.value.productList).length === count) return ADDRESS_UNSERVED
    return placed.value ? '' : pickupObstacle(checkout.value?.stores ?? [])
  })
  /** Says so until it is closed. */
  const showsTip = ref(false)
  watch(obstacle, text => (showsTip.value = !!text))

  const explainDelivery = () =>
    unserved.value && !obstacle.value && refusal.open({ ...unserved.value, stateValue: '以下产品不支持当前地址配送' })
  watch(unserved, explainDelivery)

  const isAgreed = ref(false)
  const agreement = computed(() => agreementOf(checkout.value?.preview ?? {}))
  /** What goes out with the order. */
  let reserveInfoList: ReserveField[] | undefined
  let checkId: string | undefined

  /** Whether the member has told all that the order needs; says what is missing. */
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

  /** Whether the mall takes the order as it is; says what stands against it. */
  async function isTaken(): Promise<boolean> {
    const ask = purchase.isBalance ? previewBalance : checkPurchase
    const request = checkRequest(purchase, checkout.value!, notes, reserveInfoList)
    const answer = await lookUp(() => ask(request))
    checkId = answer.data?.checkId
    // Its newest prices come only now: the mall takes those of a preview for seen.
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

  /** Whether the order may go out. One that was placed for the member by others is complete, and checked. */
  async function mayGo(): Promise<boolean> {
    await asked.catch(askDelivery)
    explainDelivery()
    if (obstacle.value || unserved.value) return false
    return !!placed.value || (isComplete() && isTaken())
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
