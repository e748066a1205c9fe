/*
 * Writes the theme in the store to CSS variables on the root element. The effect reads
 * `vuex_theme`, so a configuration that arrives later recolours the page without another call.
 */
import { watchEffect } from 'vue'
import { useRootStore } from '@/store'
import { darker } from '@/utils/colours'

/** Binds the configured colours to the document, so that every page and popup has them. */
export function useTheme(): void {
  const root = useRootStore()
  watchEffect(() => {
    const { primarybg, primary, primary2, success, info, warning, error } = root.vuex_theme
    const variables = {
      '--primary-bg-color': primarybg,
      '--primary-color': primary,
      '--primary-text': primary && darker(primary),
      '--primary2-color': primary2,
      '--success-color': success,
      '--info-color': info,
      '--warning-color': warning,
      '--error-color': error,
      '--error-text': error && darker(error),
      '--button-bg-color': 'linear-gradient( 313deg, #146BFF 0%, #5896FF 100%)',
    }
    // An empty value removes the variable, so a colour that is missing now doesn't leave its
    // predecessor behind.
    for (const [name, color] of Object.entries(variables)) document.documentElement.style.setProperty(name, color ?? '')
  })
}
