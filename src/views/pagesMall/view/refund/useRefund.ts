import { computed, reactive, ref, shallowRef, toRefs } from 'vue'
import { mallRecord } from '@/api/answers'
import { getRefundAmount } from '@/api/mallApi'
import { tellFailure } from '@/platform/feedback'
import { ask } from '@/runtime'
import type { AfterSaleLine, PiecesToReturn, RefundCount } from '@/types'
import { latest } from '@/utils/latest'
import { num } from '@/utils/values'
import { countPieces } from './pieces'

/** How many pieces of the line go back, and which other lines of the order go back with them. */
interface Chosen {
  number: number
  others: PiecesToReturn[]
}

/** The pieces for which the member wants a refund, from one or more lines of an order, and the amount for them. */
export function useRefund({ orderSn, orderProductId, afsButton }: AfterSaleLine, first: RefundCount, form: Chosen) {
  const count = shallowRef(first)
  const { number, others } = toRefs(form)
  /** The number of pieces that the refund amount in `count` is for. */
  const counted = ref(num(first.number))
  const isCounting = computed(() => number.value !== counted.value)

  const batchGoods = computed(() => [{ orderProductId, currNum: number.value, sel: true }, ...others.value])
  const pieces = computed(() => batchGoods.value.filter(({ sel }) => sel))

  const newest = latest()
  let counting = Promise.resolve()

  /** Changes the number of pieces and asks the mall how much it pays back. If that fails, the former number returns. */
  function setNumber(wanted: number) {
    number.value = wanted
    counting = newest(getRefundAmount({ orderProductId, applyNum: wanted }).then(mallRecord), maxReturnMoney => {
      count.value = { ...count.value, maxReturnMoney }
      counted.value = wanted
    }).catch(failure => {
      number.value = counted.value
      tellFailure(failure)
    })
  }

  /** Waits for the refund amount if it is still loading. Gives false if the pieces have changed meanwhile. */
  async function isSettled(): Promise<boolean> {
    const wanted = pieces.value
    await counting
    return pieces.value === wanted
  }

  const countAnew = () =>
    newest(countPieces(orderSn, pieces.value), found => {
      count.value = found
      counted.value = number.value
    })
  const recount = () => countAnew().catch(() => {})

  // After a reload, the form can hold pieces that the member chose before. `first` has no refund amount for these.
  if (isCounting.value || others.value.length)
    counting = countAnew().catch(failure => {
      Object.assign(form, { number: counted.value, others: [] })
      tellFailure(failure)
    })

  async function chooseOthers() {
    const query = { orderSn, orderProductId, afsState: afsButton, batchGoods: JSON.stringify(batchGoods.value) }
    const chosen = await ask('pagesMall/view/refund/batchSel', query)
    if (!chosen) return
    await newest(Promise.resolve(chosen), ({ batchGoods: [own, ...rest], count: found }) => {
      number.value = counted.value = own!.currNum
      others.value = rest
      count.value = found
    })
  }

  return reactive({ count, number, pieces, isCounting, setNumber, isSettled, recount, chooseOthers })
}
