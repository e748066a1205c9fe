import { createPinia, setActivePinia } from 'pinia'

/** The app's only Pinia. It is active from the start, so that code outside components can use the stores, too. */
export const pinia = createPinia()
setActivePinia(pinia)

export * from './common'
export * from './mall'
export * from './root'
export * from './sessionEpoch'
export * from './shop'
export * from './user'
