import { computed, ref } from 'vue'
import { onShow } from '@/runtime'
import { useRootStore } from '@/store'
import { lookUp } from '@/utils/failures'
import { refreshMember } from './member'

/** Loads the member's record whenever the page shows. `waiting`: somebody is logged in, but it isn't known yet who. */
export function useFreshMember() {
  const root = useRootStore()
  const settled = ref(false)
  const waiting = computed(() => !!root.vuex_token && !root.vuex_user.id && !settled.value)

  onShow(async () => {
    await lookUp(refreshMember).catch(error => console.error('获取用户信息失败:', error))
    settled.value = true
  })

  return { waiting }
}
