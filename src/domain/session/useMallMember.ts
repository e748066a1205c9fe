import { watch } from 'vue'
import { useMallStore } from '@/store'
import { isMallMember } from './session'

/** Asks anew for what the mall tells members otherwise than visitors, once it knows the member. */
export function useMallMember(refresh: () => unknown): void {
  const mall = useMallStore()
  watch(
    () => mall.userInfo.memberId,
    id => id && refresh(),
  )
  void isMallMember()
}
