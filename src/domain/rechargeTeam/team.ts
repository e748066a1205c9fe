import type { ListedTeam, ShareRecord, TeamGift, TeamPrice } from '@/types'
import type { SharedLink } from '@/platform/share'
import { isPast } from '@/utils/dates'
import { num, type Readable } from '@/utils/values'

/** The `pattern` of teams whose members all recharge the same amount, and get a reward even if they are few. */
const FIXED = 2
export const isFixed = ({ pattern }: { pattern?: Readable }): boolean => num(pattern) === FIXED

export const [FORMING, FORMED, FAILED] = [1, 2, 3]

/** The first payment of a member who opens or joins a team, in yuan; "？" if it isn't known. */
export function firstPayment(price: TeamPrice = {}): string {
  const { money, prepay, beforemoney, doormoney } = price
  if (isFixed(price)) return String(num(money))
  return String(num(num(prepay) === 1 ? beforemoney : doormoney) || '？')
}

const figures: Record<number, (number: number) => string> = {
  1: number => `¥${number}`,
  2: number => `${number}分`,
  3: number => `${number}张`,
}

/** What a member of a team gets. `figure`: how much of it, such as "¥5" or "3张"; undefined if that isn't known. */
export const teamGift = ({ grouptype, givenumber, name, givename }: TeamGift) => ({
  figure: num(givenumber) ? (figures[num(grouptype)] ?? (number => `${number}次`))(num(givenumber)) : undefined,
  name: givename || name,
})

/** Reads from a record the link that the member can share. The back ends use two names for some of its fields. */
export const sharedLink = (record: ShareRecord = {}): SharedLink => ({
  url: record.slinks ?? '',
  title: record.stitles || record.sharetitle || '好友邀你一起参加活动',
  text: record.scontents || record.sharecontent,
  picture: record.spics || record.sharepic,
})

type Action = 'invite' | 'failed' | 'payFirst' | 'payRest' | 'refresh' | 'done'
interface Standing {
  state: string
  tone: 'text-error' | 'text-good' | 'text-faint'
  action?: Action
  isOver: boolean
}

/** The state of a team to which the member belongs, and what the member can do next. */
export function standingOf({ groupstatus, endtime, finish, isok }: ListedTeam): Standing {
  const status = num(groupstatus)
  const isOver = !endtime || isPast(endtime)
  const states: Record<number, Pick<Standing, 'state' | 'tone'>> = {
    [FORMING]: { state: '已参与，待成团', tone: 'text-error' },
    [FORMED]: { state: '拼团成功', tone: 'text-good' },
    [FAILED]: { state: '拼团失败', tone: 'text-faint' },
  }

  function action(): Action | undefined {
    if (status === FAILED) return 'failed'
    if (status === FORMING) return isOver ? undefined : 'invite'
    if (num(finish) === 1) return 'done'
    if (num(finish) === 2) return 'refresh'
    if (isOver) return undefined
    return num(isok) === 1 ? 'payRest' : 'payFirst'
  }

  const ended = { state: '已结束', tone: 'text-faint' } as const
  return { ...(isOver ? ended : (states[status] ?? ended)), action: action(), isOver }
}
