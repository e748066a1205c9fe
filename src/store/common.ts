import { defineStore } from 'pinia'
import type { Data } from '@/types'

export const useCommonStore = defineStore('common', {
  state: () => ({ globalDeliveryAddress: {} as Data, globalLoading: true }),
})
