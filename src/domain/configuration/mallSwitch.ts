import { useRootStore } from '@/store'
import { num } from '@/utils/values'

/** Whether the operator has opened the mall. */
export const isMallOpen = (): boolean => num(useRootStore().vuex_config.settings?.mallSwitch) === 1
