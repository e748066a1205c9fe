import { textOf } from '@/utils/values'

/** The kinds of rewards that an activity can bring, by the codes of the back end. `text` is a colour that can be read. */
const rewardKinds: Record<string, { label: string; colour: string; text: string }> = {
  1: { label: '送积分', colour: '#fe6f53', text: '#8c3d2e' },
  2: { label: '送现金', colour: '#fbb136', text: '#8a611e' },
  3: { label: '送礼品', colour: '#3aa7fe', text: '#205c8c' },
  4: { label: '送优惠券', colour: '#8561fd', text: '#49358b' },
  5: { label: '送抽奖', colour: '#2ed18a', text: '#19734c' },
}

export const kindsOf = (codes?: string) =>
  textOf(codes)
    .split(',')
    .flatMap(code => rewardKinds[code.trim()] ?? [])
