import { watch } from 'vue'
import { useMallStore } from '@/store'
import { isMallMember } from './session'

/** Calls `refresh` once the mall knows the member, for data that differs between members and visitors. */
export function useMallMember(refresh: () => unknown): void {
  const mall = useMallStore()
  watch(
    () => mall.userInfo.memberId,
    id => id && refresh(),
  )
  void isMallMember()
}
