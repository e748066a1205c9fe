import { useRootStore } from '@/store'

/** What the operator calls the members' points. */
export const pointsName = (): string => useRootStore().vuex_settings.virtualName || '积分'
