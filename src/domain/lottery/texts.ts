import { pointsName } from '@/domain/configuration'
import type { Lottery } from '@/types'
import { num } from '@/utils/values'

/** The rules of a lottery for which the operator has written none. */
export const standardRules = (): string[] => [
  '中奖礼品需当场领取，中奖礼品离站自动自动作废。',
  `所中${pointsName()}、现金、优惠券等请到【个人中心】中查询。`,
  '实物奖品请咨询工作人员领取时间与地点。',
]

export const numbered = (lines: string[]): string[] => lines.map((line, index) => `${index + 1}、${line}`)

/** Tells a member without free draws how many points a draw costs, and how many such draws they have left. */
export const pointsOffer = ({ useIntegral, use_integralNumber: times }: Lottery): string =>
  `可继续使用${num(useIntegral)}${pointsName()}抽奖${num(times) ? `${num(times)}次` : ''}`
