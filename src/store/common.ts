import { defineStore } from 'pinia'
import type { Data } from '@/types'

export const useCommonStore = defineStore('common', {
  state: () => ({
    globalDeliveryAddress: {} as Data,
    globalLoading: true,
    /** The number of lines in all the member's carts at food stores. */
    foodLines: 0,
  }),
})
