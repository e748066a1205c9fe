import { computed, ref, shallowRef, watch } from 'vue'
import { mallAnswer, mallRecord, toldAnswer } from '@/api/answers'
import { followGoods, getGoodsDetails, getGoodsState, getPriceActivity, getProductInfo } from '@/api/mallApi'
import { useRecord } from '@/components/pagedList'
import { mallExtra } from '@/domain/mallTools'
import { needMallMember } from '@/domain/session'
import { zqfStatEvent } from '@/domain/statistics'
import { tellFailure, toast } from '@/platform/feedback'
import { setQuery, useBusy, useIsHere, useLeave, usePage, useSayHere } from '@/runtime'
import type { MallGoodsDetails, MallProduct, MallSpec, MallSpecValue, PriceActivity } from '@/types'
import { orArrived } from '@/utils/failures'
import { latest } from '@/utils/latest'
import { listOf, num } from '@/utils/values'
import { shownProduct, type ChosenProduct, type GoodsRecord } from './product'
import { noteVisit, readEntry } from './visit'

type Id = string | number

const PRICE_ACTIVITY = 101
const CHOSEN = 1

async function findActivity({
  promotionType,
  promotionId,
  productId,
}: MallProduct): Promise<PriceActivity | undefined> {
  if (num(promotionType) !== PRICE_ACTIVITY || !promotionId) return undefined
  const activity = await mallExtra(getPriceActivity({ productId, promotionId }))
  return activity?.activityId ? activity : undefined
}

/** Gives the chosen values, such as size L: the id of each value (L) by the id of its specification (size). */
const chosenIn = (specs: MallSpec[]): Map<Id, Id> =>
  new Map(
    specs.flatMap(({ specId, specValueList }) => {
      const chosen = listOf(specValueList).find(({ checkState }) => num(checkState) === CHOSEN)
      return chosen ? [[specId!, chosen.specValueId!]] : []
    }),
  )

/** Loads the goods of the page, and the product that the member chooses by specifications such as the size. */
export function useProduct() {
  const page = usePage()
  const asked = readEntry(page.query)
  const isHere = useIsHere()
  const sayHere = useSayHere()
  const leave = useLeave()

  /** The values that the member has just chosen, such as a size, until the mall has answered which product has them. */
  const tapped = shallowRef<Map<Id, Id>>()
  let choosing = Promise.resolve(true)

  async function findDetails(productId?: Id): Promise<MallGoodsDetails | undefined> {
    const answer = toldAnswer(await getGoodsDetails({ productId, goodsId: asked.goodsId, source: '' }))
    if (answer.state !== 200 && isHere()) {
      toast(answer.msg)
      void leave(0)
    }
    return mallRecord(answer)
  }

  const { record, frame, refresh, change } = useRecord(async (): Promise<GoodsRecord | undefined> => {
    const lastChoice = choosing
    await lastChoice
    const productId = product.value?.id ?? asked.productId
    const details = findDetails(productId)
    const goodsId = asked.goodsId ?? (await details)?.goodsId
    const [goods, state] = await Promise.all([
      details,
      getGoodsState({ productId, goodsId, source: '' }).then(mallRecord),
    ])
    if (!goods || !state) return undefined
    const chosen = state.defaultProduct ?? state
    void noteVisit(chosen, goods.goodsId, state.storeInf?.storeId)
    const activity = await findActivity(chosen)
    const found = { goods, state, product: chosen, activity, specs: listOf(state.specs) }
    if (choosing === lastChoice || !(await choosing)) return found
    // The member has chosen another product in the meantime, and keeps it.
    return { ...record.value!, goods, state }
  })
  const product = computed(() => record.value && shownProduct(record.value))
  const choice = computed(() => tapped.value ?? chosenIn(record.value?.specs ?? []))

  /** Says why there is no product with the chosen values, such as the size; empty if there is one. */
  const gap = computed(() => {
    if (!product.value?.isIncomplete) return ''
    const missing = product.value.specs.find(({ specId }) => !choice.value.has(specId!))
    return missing ? `请选择${missing.specName}` : '所选规格暂无商品，请重新选择'
  })

  /** The number of pieces that the member has chosen. Undefined stands for the smallest possible number. */
  const typed = ref<number | string>()

  async function findChosen(values: Map<Id, Id>): Promise<Partial<ChosenProduct>> {
    const specValueIds = [...values.values()].join() || undefined
    const answer = await getProductInfo({ goodsId: product.value!.goodsId, specValueIds })
    const { defaultProduct, specs } = mallRecord(answer) ?? {}
    if (!specs) throw new Error('The answer names no specifications')
    return defaultProduct
      ? { specs, product: defaultProduct, activity: await findActivity(defaultProduct), isIncomplete: false }
      : { specs, isIncomplete: true }
  }

  /**
   * If the product that the member has just chosen is still loading, waits for it. Gives false if that fails; a toast
   * says so. The page then shows the former product again, which the member may not want to buy.
   */
  const settleChoice = async () => !tapped.value || choosing

  const newest = latest()

  async function turnTo(values: Map<Id, Id>): Promise<boolean> {
    try {
      await newest(findChosen(values), found => {
        record.value = { ...record.value!, ...found }
        tapped.value = undefined
      })
      return true
    } catch (failure) {
      tapped.value = undefined
      sayHere(() => tellFailure(failure, '选择失败，请检查网络'))
      return false
    }
  }

  /** Chooses a value of a specification, or clears it if it was chosen already. */
  function choose({ specId }: MallSpec, { specValueId }: MallSpecValue) {
    const values = new Map(choice.value)
    if (values.get(specId!) === specValueId) values.delete(specId!)
    else values.set(specId!, specValueId!)
    tapped.value = values
    typed.value = undefined
    choosing = turnTo(values)
  }

  const { run: follow } = useBusy(async pass => {
    if (!(await needMallMember(pass))) return
    const { id, goodsId, isFollowed, shop } = product.value!
    const send = async () => {
      const answer = mallAnswer(await followGoods({ productIds: id, isCollect: !isFollowed }))
      change({ state: { ...record.value!.state, followGoods: !isFollowed } })
      if (isHere()) toast(answer.msg)
    }
    const look = async () => {
      await refresh()
      return product.value?.isFollowed !== isFollowed
    }
    try {
      await orArrived(send(), look)
      if (!isFollowed) zqfStatEvent({ behaviorType: 'fav', goodsId, storeId: shop.storeId })
    } catch (failure) {
      sayHere(() => tellFailure(failure, '收藏失败，请检查网络'))
    }
  })

  /** The query that leads to the chosen product, for the browser's address and for links that the member shares. */
  const query = computed(() => {
    const { id, goodsId } = product.value ?? {}
    return {
      productId: id ? String(id) : asked.productId,
      goodsId: goodsId ? String(goodsId) : asked.goodsId,
      u: asked.u,
    }
  })
  watch(query, found => setQuery(page, { ...found, scene: undefined }))

  return { product, record, frame, refresh, choice, gap, choose, settleChoice, typed, follow, query }
}
