import dayjs from 'dayjs'
import { Refusal, state } from '../kit'
import { timeText } from '../times'
import { type Parcel, type Part, PARTLY_SHIPPED, SHIPPED, type SoldLine } from './orders'
import { COURIER, PICK_UP } from './shops'

const owners = ['天山', '丝路', '昆仑', '塔河', '准噶尔', '伊犁河', '赛里木', '胡杨', '雪莲', '驼铃', '大漠', '绿洲']
export const couriers = [...owners, '西域', '长风', '北斗']
  .flatMap(owner => ['速运', '快递', '物流'].map(kind => owner + kind))
  .map((name, index) => ({ id: 301 + index, name }))

const parcels = state(() => ({ last: 8800 }))

/** How many of a line the shop still has to send. */
export const openOf = ({ number, sent, dropped = 0 }: SoldLine) => number - sent - dropped

interface Shipment {
  /** What to send. If missing, all that is left. */
  pieces?: Parcel['pieces']
  time?: string
}

/** The shop hands goods to a courier or a rider, or keeps them ready for the member to collect. */
export function ship(part: Part, { pieces, time = timeText() }: Shipment = {}) {
  const sent = (pieces ?? part.lines.map((line): [SoldLine, number] => [line, openOf(line)])).filter(
    ([, number]) => number > 0,
  )
  if (!sent.length) throw new Refusal('There is nothing left to send.')
  for (const [line, number] of sent) line.sent += number
  part.stage = part.lines.some(openOf) ? PARTLY_SHIPPED : SHIPPED
  part.log.unshift({ state: part.stage, time })
  if (part.delivery === PICK_UP) return
  const id = ++parcels.last
  const courier = part.delivery === COURIER ? couriers[id % couriers.length]!.name : undefined
  part.parcels.push({ id, courier, number: courier ? `TS${id}${id * 7919}` : '13800000020', time, pieces: sent })
}

const way = [
  [0.5, '商家已打包，等待快递员取件'],
  [3, '【乌鲁木齐市】包裹已揽收，揽收员：艾力，电话 13800000021'],
  [11, '【乌鲁木齐转运中心】已发出，下一站【天山区营业部】'],
  [25, '【天山区营业部】已到达'],
  [32, '【天山区营业部】正在派送，派送员：小马，电话 13800000022，如有疑问请联系派送员'],
  [36, '已签收，签收人：本人。感谢使用，期待再次为您服务'],
] as const

/** Where a parcel has been so far, the newest first. */
export function traceOf({ courier, number, time }: Pick<Parcel, 'courier' | 'number' | 'time'>) {
  const been = way.filter(([hours]) => dayjs().diff(time, 'hour', true) >= hours)
  return {
    type: courier ? 2 : 1,
    expressName: courier ?? '途憩骑手小马',
    expressNumber: number,
    routeList: courier
      ? been.toReversed().map(([hours, text], index) => ({
          acceptTime: timeText(dayjs(time).add(hours * 60, 'minute')),
          // The text comes in both fields, or only in `remark`.
          ...(index % 2 ? { acceptStation: '', remark: text } : { acceptStation: text, remark: text }),
        }))
      : [],
  }
}
