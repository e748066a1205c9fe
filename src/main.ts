import { createApp } from 'vue'
import App from './App.vue'
import './base.css'
import { launch, startServices } from './domain/start'
import { loadToasts } from './platform/feedback'
import { log4js } from './platform/log4js'
import { logs } from './platform/logs'
import { clearLogs } from './platform/schedule'
import { startStack, type Screens } from './runtime'
import { pinia } from './store'
import { whenIdle } from './utils/time'
// Every start begins there: it comes along with the first script.
import './views/pages/redirect/index.vue'

const files = import.meta.glob(['./views/**/*.vue', '!./views/**/components/**']) as Screens
const screens: Screens = Object.fromEntries(
  Object.entries(files).map(([path, load]) => [path.slice('./views/'.length, -'.vue'.length), load]),
)

Object.assign(globalThis, { logs })
addEventListener('error', ({ error }) => log4js.error(error, 'app error'))
addEventListener('unhandledrejection', ({ reason }) => log4js.error(reason, 'app error'))

startStack(screens, launch)
createApp(App).use(pinia).mount('#app')
launch(location.hash.slice(1))

whenIdle(startServices)
whenIdle(clearLogs)
whenIdle(loadToasts)
