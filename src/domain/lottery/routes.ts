import { toast } from '@/platform/feedback'
import { decode, jump, pageUrl } from '@/runtime'
import type { LotteryAward } from '@/types'
import { num, type Readable } from '@/utils/values'

const forms = {
  1: 'pagesActivities/lattice/index',
  2: 'pagesActivities/activities/turntable',
  3: 'pagesActivities/activities/blindbox',
  4: 'pagesActivities/activities/scratch',
  5: 'pagesActivities/activities/sudoku',
} as const

export function openLottery(type: Readable, id: Readable): void {
  const route = forms[num(type) as keyof typeof forms]
  if (!id) toast('抽奖活动异常')
  else if (route) jump(pageUrl(route, { activityid: id }))
}

/** The lottery that a printed code names, such as "k=25". */
export const lotteryOfScene = (scene = ''): number => num(decode(scene).split('=')[1])

/** The form to claim a prize. What the member has told before stays out of its address. */
export function openClaim(award: LotteryAward): void {
  const data = JSON.stringify({ ...award, phone: undefined, kaddress: undefined })
  jump(pageUrl('pagesActivities/activities/info', { data }))
}
