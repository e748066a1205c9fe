export { isOwnAddress } from './browser'
export { followEnd } from './followEnd'
export * from './lifecycle'
export * from './navigation'
export type { Page } from './page'
export { isRoute, pageTable, type Route } from './pages'
export * from './questions'
export type { InvoiceChoice, PageQueries, Query } from './queries'
export {
  back,
  homeUrl,
  push,
  redirect,
  relaunch,
  renewPages,
  stack,
  startOver,
  startStack,
  startUrl,
  switchTab,
  topPage,
  prepare,
  warmUp,
  type Screens,
} from './stack'
export { decode, pageUrl, queryText, readUrl } from './url'
export { useBusy } from './useBusy'
export { useKept } from './useKept'
export { default as LoadingSign } from './LoadingSign.vue'
export { default as PageStack } from './PageStack.vue'
export { default as TitleBar } from './TitleBar.vue'
