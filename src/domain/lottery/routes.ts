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

/** Reads the lottery's id from the text of a printed QR code, such as "k=25". */
export const lotteryOfScene = (scene = ''): number => num(decode(scene).split('=')[1])

/** Opens the form to claim a prize. Phone number and postal address of the member stay out of the URL. */
export function openClaim(award: LotteryAward): void {
  const data = JSON.stringify({ ...award, phone: undefined, kaddress: undefined })
  jump(pageUrl('pagesActivities/activities/info', { data }))
}
