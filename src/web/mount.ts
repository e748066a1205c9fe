import '../platform/polyfills'
import { createApp, type Component } from 'vue'
import '../base.css'
import 'virtual:uno.css'
import { useTheme } from '@/domain/configuration'
import { defaultSystemConfig } from '@/domain/configuration/defaultSystemConfig'
import { pinia, setStore } from '@/store'

/** Shows a map in the default colours: these pages don't ask a back end for the configured ones. */
export function mount(page: Component) {
  const app = createApp(page).use(pinia)
  setStore('vuex_theme', defaultSystemConfig.config?.theme?.h5 ?? {})
  useTheme()
  return app.mount('#app')
}
