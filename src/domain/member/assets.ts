import { ref } from 'vue'
import { getMemberCapitalApi } from '@/api/lzApi'
import type { MemberAsset } from '@/types'
import { latest } from '@/utils/latest'
import { num } from '@/utils/values'

/** How many coupons the member can use at the service areas. */
export const countAreaCoupons = async () => num((await getMemberCapitalApi({})).data?.couponNum)

/** What the member owns: wallets, points, coupons. A failed refresh leaves the last known amounts. */
export function useMemberAssets() {
  const assets = ref<MemberAsset>({})
  /** True once the amounts have been loaded. */
  const known = ref(false)
  const newest = latest()

  async function refresh() {
    try {
      await newest(
        getMemberCapitalApi({}),
        ({ data }) => {
          assets.value = data ?? {}
          known.value = true
        },
        () => !known.value,
      )
    } catch (error) {
      console.error('获取会员资产失败:', error)
    }
  }

  return { assets, known, refresh }
}
