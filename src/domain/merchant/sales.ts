import { shallowRef } from 'vue'
import type { ApiResponse, WriteOffSales } from '@/types'
import { latest } from '@/utils/latest'

/** The figures of what a store has written off in the period last asked for. Undefined until they have come. */
export function useSales() {
  const sales = shallowRef<WriteOffSales>()
  const newest = latest()

  function follow(answer: Promise<ApiResponse<WriteOffSales>>) {
    sales.value = undefined
    return newest(answer, ({ data = {} }) => (sales.value = data))
  }

  return { sales, follow }
}
