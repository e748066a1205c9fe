import { useDocumentVisibility } from '@vueuse/core'
import { computed, ref } from 'vue'

const visibility = useDocumentVisibility()

/** True while the stand-in for another app covers this one. */
export const covered = ref(false)

/** Whether the member looks at the app: false behind another app, in another tab, with the screen off. */
export const inForeground = computed(() => visibility.value === 'visible' && !covered.value)
