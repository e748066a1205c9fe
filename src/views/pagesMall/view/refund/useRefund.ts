import { computed, reactive, ref, shallowRef } from 'vue'
import { mallRecord } from '@/api/answers'
import { getRefundAmount } from '@/api/mallApi'
import { tellFailure } from '@/platform/feedback'
import { ask } from '@/runtime'
import type { AfterSaleLine, PiecesToReturn, RefundCount } from '@/types'
import { latest } from '@/utils/latest'
import { num } from '@/utils/values'
import { countPieces } from './pieces'

/** Which pieces of an order go back, beginning with those of one line, and the money that the mall gives for them. */
export function useRefund({ orderSn, orderProductId, afsButton }: AfterSaleLine, first: RefundCount) {
  const count = shallowRef(first)
  const number = ref(num(first.number))
  /** The number for which the money is. */
  const counted = ref(number.value)
  const isCounting = computed(() => number.value !== counted.value)

  const others = shallowRef<PiecesToReturn[]>([])
  const batchGoods = computed(() => [{ orderProductId, currNum: number.value, sel: true }, ...others.value])
  const pieces = computed(() => batchGoods.value.filter(({ sel }) => sel))

  const newest = latest()
  let counting = Promise.resolve()

  /** A number for which there is no money gives way to the one before. */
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

  /** Whether the money that comes is for the number that shows. */
  async function isSettled(): Promise<boolean> {
    const wanted = number.value
    await counting
    return number.value === wanted
  }

  const recount = () => newest(countPieces(orderSn, pieces.value), found => void (count.value = found)).catch(() => {})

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
