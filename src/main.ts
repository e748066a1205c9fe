import './platform/polyfills'
import { createApp, type Component } from 'vue'
import './base.css'
import 'virtual:uno.css'
import App from './App.vue'
import { admitMember, followOtherTabs } from './domain/session'
import { launch, startServices } from './domain/start'
import { loadToasts } from './platform/feedback'
import { log4js } from './platform/log4js'
import { logs } from './platform/logs'
import { clearLogs } from './platform/schedule'
import { isAppleTouch } from './platform/shell'
import { styled } from './platform/styles'
import { guardTaps } from './platform/taps'
import { startStack, type Screens } from './runtime'
import { pinia } from './store'
import { whenIdle } from './utils/time'
// Every start begins on this page, so its screen is part of the first script.
import Redirect from './views/pages/redirect/index.vue'

const screens: Screens = { 'pages/redirect/index': async () => ({ default: Redirect }) }
const files = import.meta.glob<{ default: Component }>(
  ['./**/*.vue', '!./**/components/**', '!./pages/redirect/index.vue'],
  { base: './views' },
)
/** The first style sheet covers these screens. All others wait for the full one (`styled`). */
const startScreens = ['pages/home/index', 'pagesExtras/login/privacyApp']
for (const [file, load] of Object.entries(files)) {
  const route = file.slice('./'.length, -'.vue'.length)
  screens[route] = startScreens.includes(route) ? load : styled(load)
}

Object.assign(globalThis, { logs })
guardTaps()
// iPhones zoom into small fields and stay so. With this, only the member can zoom; on Android, nobody could.
if (isAppleTouch) document.querySelector<HTMLMetaElement>('[name=viewport]')!.content += ', maximum-scale=1'
// iPhones show that a button is pressed only if the page listens for touches.
addEventListener('touchstart', () => {}, { passive: true })
addEventListener('error', ({ error }) => log4js.error(error, 'app error'))
addEventListener('unhandledrejection', ({ reason }) => log4js.error(reason, 'app error'))

followOtherTabs()
startStack(screens, launch, admitMember)
const app = createApp(App).use(pinia)
app.config.errorHandler = reportError
app.mount('#app')
launch(location.hash.slice(1))

whenIdle(startServices)
whenIdle(clearLogs)
whenIdle(loadToasts)
