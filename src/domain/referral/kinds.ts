import { textOf } from '@/utils/values'

/** The kinds of rewards that an activity can bring, by the codes of the back end. */
const rewardKinds: Record<string, { label: string; colour: string }> = {
  1: { label: '送积分', colour: '#fe6f53' },
  2: { label: '送现金', colour: '#fbb136' },
  3: { label: '送礼品', colour: '#3aa7fe' },
  4: { label: '送优惠券', colour: '#8561fd' },
  5: { label: '送抽奖', colour: '#2ed18a' },
}

export const kindsOf = (codes?: string) =>
  textOf(codes)
    .split(',')
    .flatMap(code => rewardKinds[code.trim()] ?? [])
