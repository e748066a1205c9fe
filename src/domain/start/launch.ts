import { watch } from 'vue'
import { globalSocketIO } from '@/domain/chat/globalSocket'
import { getDiyStyleOnce } from '@/domain/mallTheme'
import { openMallSession } from '@/domain/session'
import { initStat } from '@/domain/statistics'
import { toast } from '@/platform/feedback'
import {
  homeUrl,
  isOwnAddress,
  isRoute,
  isUnbuilt,
  pageUrl,
  readUrl,
  relaunch,
  stack,
  startUrl,
  topPage,
  type Query,
} from '@/runtime'
import { useRootStore } from '@/store'
import { nameLinkAccounts } from './linkAccount'
import { isReopened, isStartPage, launchTarget, setReopened } from './target'
import { keepWayBack } from './wayBack'

/** Opens the page that a launch asks for, after a login if necessary. Rejects if the page can't be opened. */
export function enter(launch: Query<'pages/redirect/index'>): Promise<void> {
  const url = launchTarget(launch)
  if (!isReopened(url)) keepWayBack(url)
  return relaunch(url)
}

/** Opens the page that a launch asks for. If that fails, opens the home page. */
export function openTarget(launch: Query<'pages/redirect/index'>): void {
  enter(launch).catch(error => {
    if (isUnbuilt(error)) toast('敬请期待')
    return relaunch(homeUrl())
  })
}

/** Opens the page that the browser's address names: at the start of the app, or when somebody types another address. */
export function launch(url: string): void {
  const { route, query } = readUrl(url)
  if (isStartPage(route)) return void relaunch(url)
  const { token, appid, ...rest } = query
  const path = isRoute(route) ? pageUrl(route, rest) : undefined
  setReopened(isOwnAddress() ? path : undefined)
  const isConfigured = useRootStore().vuex_tabbar.length > 0
  if (isConfigured && !token && !appid) openTarget({ path })
  else void relaunch(pageUrl('pages/redirect/index', { path, token, appid }))
}

// Some operators have no home tab. If the home page opens all the same, because the configuration comes late or an
// address names this page, the tab that `startUrl` names replaces it.
watch([startUrl, topPage], ([url, page]) => {
  if (stack.length === 1 && page!.route === 'pages/home/index' && readUrl(url).route !== page!.route) void relaunch(url)
})

/** Starts what the app needs besides its first page. Called once, at the start of the app. */
export function startServices(): void {
  nameLinkAccounts()
  initStat().catch(error => console.error('统计初始化失败:', error))
  void openMallSession().then(() => globalSocketIO.followSession())
  void getDiyStyleOnce()
}
