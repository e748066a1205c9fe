import { shallowRef } from 'vue'
import type { ApiResponse, WriteOffSales } from '@/types'
import { latest } from '@/utils/latest'

/** The sales figures of a store in the period that was requested last. Undefined until they are loaded. */
export function useSales() {
  const sales = shallowRef<WriteOffSales>()
  const newest = latest()

  function follow(answer: Promise<ApiResponse<WriteOffSales>>) {
    sales.value = undefined
    return newest(answer, ({ data = {} }) => (sales.value = data))
  }

  return { sales, follow }
}
