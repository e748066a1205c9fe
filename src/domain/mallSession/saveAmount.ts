/*
 * Asks the mall for a member's saving on a product if the `super_is_enable` setting is 1; a
 * refusal or a failed request gives an empty object, as does a setting with another value.
 */
import { toldAnswer } from '@/api/answers'
import { getSavedAmount } from '@/api/mallApi'
import { msg } from '@/domain/mallTools'
import type { MallResponse, SaveAmount } from '@/types'
import { num } from '@/utils/values'
import { useMemberConfig } from './memberConfig'

/** How much a super member saves when they buy `count` pieces of a product. */
export async function getSaveAmount(cityCode: string, productId: string | number, count: number): Promise<SaveAmount> {
  const { super_is_enable } = await useMemberConfig(['super_is_enable'])
  if (num(super_is_enable) !== 1) return {}
  const answer = await getSavedAmount({ productId, num: count, cityCode: cityCode || undefined })
    .then(toldAnswer)
    .catch((): MallResponse<SaveAmount> => ({}))
  // A success without data also counts as no saving known.
  if (answer.state === 200) return answer.data ?? {}
  msg(answer.msg)
  return {}
}
