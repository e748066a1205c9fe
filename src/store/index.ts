import { createPinia, setActivePinia } from 'pinia'

/** One for the whole app, so that code outside components reaches the stores as well. */
export const pinia = createPinia()
setActivePinia(pinia)

export * from './common'
export * from './mall'
export * from './root'
export * from './sessionEpoch'
export * from './shop'
export * from './user'
