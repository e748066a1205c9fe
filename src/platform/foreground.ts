import { useDocumentVisibility } from '@vueuse/core'
import { computed, ref } from 'vue'

const visibility = useDocumentVisibility()

/** True while this app is covered by the page that stands in for another app, such as WeChat (`outside/standIn.ts`). */
export const covered = ref(false)

/** Whether the member looks at the app: false behind another app, in another tab, with the screen off. */
export const inForeground = computed(() => visibility.value === 'visible' && !covered.value)
