import { computed, ref, watch } from 'vue'
import { mallRecord, PURCHASE_REFUSED, refusalOf } from '@/api/answers'
import { checkPurchase } from '@/api/mallApi'
import { usePopupFor } from '@/components/usePopupFor'
import { addToCart, onGrid } from '@/domain/mallCart'
import { needMallMember } from '@/domain/session'
import { tellFailure, toast } from '@/platform/feedback'
import { setStorage } from '@/platform/storage'
import { openUrl, pageUrl, type Pass, takePass, useBusy, useIsHere } from '@/runtime'
import { useMallStore } from '@/store'
import type { MallAddress, PurchaseRefusal } from '@/types'
import { lookUp } from '@/utils/failures'
import { listOf, num } from '@/utils/values'
import type { useProduct } from './useProduct'

/** The refusals that a popup explains: a promotion or a price has changed. For the others, a toast is enough. */
const EXPLAINED = [5, 7]
const SHOP_NEARBY = 2

/** Puts the chosen product into the cart, or opens the page on which the member confirms an order of it. */
export function usePurchase(
  { product, record, choice, gap, settleChoice, typed, refresh }: ReturnType<typeof useProduct>,
  address: () => MallAddress | undefined,
) {
  const mall = useMallStore()
  const isHere = useIsHere()
  const number = computed(() => (product.value ? onGrid(typed.value, product.value.grid) : 1))

  const specPopup = ref(false)
  const purpose = ref<'add' | 'buy'>()
  const refusal = usePopupFor<PurchaseRefusal>()

  const { run: open } = useBusy(async (pass, wanted?: 'add' | 'buy') => {
    if (!(await needMallMember(pass))) return
    purpose.value = wanted
    specPopup.value = true
  })

  /** Waits for the product that the last tap has chosen. Gives false if there is none; a toast says why. */
  async function checkChoice(): Promise<boolean> {
    if (!(await settleChoice())) return false
    if (gap.value) toast(gap.value)
    return !gap.value
  }

  const specValues = () =>
    product
      .value!.specs.flatMap(({ specId, specValueList }) =>
        listOf(specValueList).filter(({ specValueId }) => choice.value.get(specId!) === specValueId),
      )
      .map(({ specValue }) => `${specValue} `)
      .join('')

  const { busy: adding, run: add } = useBusy(async pass => {
    if (!(await checkChoice())) return
    const { id, goodsId, name, price, shop } = product.value!
    const { goods, product: chosen } = record.value!
    const line = {
      productId: id,
      goodsId,
      goodsName: name,
      productImage: chosen.goodsPics?.[0],
      specValues: specValues(),
      productPrice: price,
      productStock: chosen.productStock,
      storeId: shop.storeId,
      storeName: shop.storeName,
    }
    const forGuests = num(goods.shopType) !== SHOP_NEARBY
    if (await addToCart(line, { number: number.value, forGuests }, pass)) specPopup.value = false
  })

  /** Whether the member has left for a page that may change what they see here. */
  const hasLeft = ref(false)

  function confirmOrder() {
    hasLeft.value = true
    const { id, isVirtual } = product.value!
    const query = { productId: id, numbers: number.value, ifcart: 2, isVG: isVirtual ? 2 : 1 }
    void openUrl(pageUrl('pagesMall/view/order/confirmOrder', query))
  }

  function refuse(reason: PurchaseRefusal) {
    if (EXPLAINED.includes(num(reason.state))) return refusal.open(reason)
    toast(reason.stateValue)
    // The goods may be sold out by now.
    void refresh()
  }

  async function check(pass: Pass) {
    const { id, price, superPrice } = product.value!
    const asked = {
      isCart: false,
      productId: id,
      number: number.value,
      source: 1,
      productPrice: num(mall.isSuper && superPrice ? superPrice : price),
    }
    const answer = await lookUp(() => checkPurchase(asked))
    if (!isHere() || !pass()) return
    if (answer.state === PURCHASE_REFUSED) refuse(refusalOf(answer))
    else {
      mallRecord(answer)
      confirmOrder()
    }
    specPopup.value = false
  }

  const buying = ref(false)
  /** Grows when the popup opens or closes. `buy` then gives up: the member no longer wants what they have tapped. */
  let visits = 0
  watch(
    specPopup,
    () => {
      buying.value = false
      visits++
    },
    { flush: 'sync' },
  )

  async function buy() {
    if (buying.value) return
    buying.value = true
    const [onPage, visit] = [takePass(), visits]
    const isWanted = () => visit === visits
    try {
      if (!(await checkChoice()) || !(await needMallMember(onPage)) || !isWanted()) return
      const addressId = address()?.addressId
      if (addressId) setStorage('addressId', addressId)
      await check(isWanted)
    } catch (failure) {
      if (isWanted()) tellFailure(failure)
    } finally {
      if (isWanted()) buying.value = false
    }
  }

  return { number, specPopup, purpose, open, adding, add, buying, buy, refusal, confirmOrder, hasLeft }
}
