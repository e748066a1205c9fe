import { getCurrentInstance, inject, onBeforeMount, onMounted, onScopeDispose, watch, type InjectionKey } from 'vue'
import { holdFocus } from '@/platform/focus'
import type { Hooks, Page } from './page'
import type { Route } from './pages'
import type { Query } from './queries'

export const pageKey: InjectionKey<Page> = Symbol('page')

/** The page that the component stands on. */
export function usePage(): Page {
  const page = inject(pageKey)
  if (!page) throw new Error('Only components on a page have a page')
  return page
}

/** Registers a hook. A component that joins the page later runs the `load`, `show` and `ready` that it has missed. */
function register<Name extends keyof Hooks>(name: Name, hook: Hooks[Name], missed?: (page: Page) => boolean) {
  const page = usePage()
  const isPart = getCurrentInstance() && page.phase !== 'new'
  onScopeDispose(page.on(name, hook))
  if (isPart && missed?.(page)) {
    const catchUp = () => void (hook as (query?: Query) => void)(page.query)
    if (name === 'ready') onMounted(catchUp)
    else onBeforeMount(catchUp)
  }
}

export const onLoad = <R extends Route>(hook: (query: Query<R>) => unknown) =>
  register('load', hook as Hooks['load'], () => true)
export const onShow = (hook: () => unknown) => register('show', hook, page => page.state.visible)
/**
 * Runs when the member comes to the page or back to it, but not when the page only loads its data again (`renew`). Use
 * it for what would disturb a member who is already on the page, such as resetting what they have chosen.
 */
export function onEnter(hook: () => unknown): void {
  const page = usePage()
  onShow(() => page.isRenewing || hook())
}
/** Runs when the page shows again, after another page or another app. */
export function onReturn(hook: () => unknown): void {
  let hasShown = false
  onShow(() => {
    if (hasShown) return hook()
    hasShown = true
  })
}
export const onReady = (hook: () => unknown) => register('ready', hook, page => page.phase === 'ready')
export const onHide = (hook: () => unknown) => register('hide', hook)
export const onDone = (hook: () => unknown) => register('done', hook)
export const onUnload = (hook: () => unknown) => register('unload', hook)
export const onPullDownRefresh = (hook: () => unknown) => register('pullDownRefresh', hook)
export const onReachBottom = (hook: (isScrolled: boolean) => unknown) => register('reachBottom', hook)
export const onPageScroll = (hook: (top: number) => unknown) => register('pageScroll', hook)
export const onBackPress = (hook: () => boolean | void) => register('backPress', hook)

/**
 * Lets the back key and Escape close a popup. With `element`, the focus stays inside that element as long as the popup
 * is open. Does nothing outside a page: `showPopup` takes care of its own popups.
 */
export function closeOnBack(isOpen: () => boolean, close: () => void, element?: () => HTMLElement | null): void {
  const layers = inject(pageKey, undefined)?.layers
  if (!layers) return
  watch(
    isOpen,
    (opened, _, onCleanup) => {
      if (!opened) return
      layers.push(close)
      const giveBack = element && holdFocus(element)
      onCleanup(() => {
        layers.splice(layers.indexOf(close), 1)
        giveBack?.()
      })
    },
    { immediate: true },
  )
}

export const useQuery = <R extends Route>() => usePage().query as Query<R>

/** The id of the element that holds a page's footer, below the part that scrolls. */
export const footerId = ({ id }: Page): string => `footer-${id}`

export function setTitle(page: Page, title: string): void {
  page.window.title = title
}
