import { defineStore } from 'pinia'
import type { Data } from '@/types'

export const useCommonStore = defineStore('common', {
  state: () => ({
    globalDeliveryAddress: {} as Data,
    globalLoading: true,
    /** How many lines wait in the member's carts with the food stores. */
    foodLines: 0,
  }),
})
