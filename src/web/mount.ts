import { createApp, type Component } from 'vue'
import '../base.css'
import 'virtual:uno.css'
import { useTheme } from '@/domain/configuration'
import { defaultSystemConfig } from '@/domain/configuration/defaultSystemConfig'
import { pinia, setStore } from '@/store'

/** These pages ask no back end for anything, so that they have the colours that the app is built with. */
export function mount(page: Component) {
  const app = createApp(page).use(pinia)
  setStore('vuex_theme', defaultSystemConfig.config?.theme?.h5 ?? {})
  useTheme()
  return app.mount('#app')
}
