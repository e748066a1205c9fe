/*
 * Makes up buyers' evaluations for a goods and offers the filters by which a list of them can be
 * narrowed. Each evaluation is put together from the goods, its place in the list and dice made
 * from both. The list is created at the first request for a goods and then kept in shared state,
 * so later requests get the same evaluations.
 */
import dayjs from 'dayjs'
import type { MallEvaluation, Sent } from '@/types'
import { picture, state } from '../kit'
import { type Dice, dice } from '../network/dice'
import { timeText } from '../times'
import { isWithin } from './categories'
import type { Goods } from './stock'

const members = [
  ...['赶路的风', '老马识途', '戈壁滩上的小石头', '半挂司机老周', '阿依努尔', '小满', '独库公路骑行者', 'Lily'],
  ...['大漠孤烟', '吃货一枚', '巴图', '西域过客', '果子沟的云', '王', '跑长途的李哥', '一路向西', '古丽', '橙子妈妈'],
]

const food = {
  good: [
    '味道很正，和在当地尝到的一样。',
    '家里老人孩子都喜欢，第三次买了。',
    '很新鲜，没有坏的，包装也结实。',
    '给亲戚也寄了一份，都说好。',
    '日期很新，分量也足。',
    '上次在服务区尝过，这次直接网上下单，送到家门口。',
    '比超市里便宜，品质还更好。',
  ],
  middle: ['味道还可以，分量比想的少一点。', '东西不错，就是路上走了六天。'],
  low: ['包装压坏了，客服让拍照，还在等。', '包装漏了，味道受了影响。'],
}
const things = {
  good: [
    '和介绍的一样，没有让人失望。',
    '用了一个月才来评价，很省心。',
    '比服务区里买还便宜。',
    '客服回复快，问什么都说得清楚。',
    '第二次买了，一直很满意。',
    '朋友看了也要买，帮他又下了一单。',
    '给父母买的，他们很喜欢。',
  ],
  middle: ['能用，细节一般。', '还可以，和想的差不多。'],
  low: ['用了两次就不满意了，已申请售后。', '和描述有出入，已联系客服。'],
}
const LONG =
  '从乌鲁木齐出发，连霍高速一路开到喀什，来回三千多公里，在服务区里第一次看到，回家后一直惦记着，就在网上下了单。先说优点：实在，和介绍的一样，价格也比路上便宜；再说不足：下单那天客服忙，等了半个小时才有回音。总的来说对得起这个价钱，下次还会给父母带一份，也推荐给常跑长途的朋友们。'

/**
 * Six of the twelve entries are 5 and three are 4, so good scores prevail.
 */
const scoreOf = (draw: Dice) => draw.pick([5, 5, 5, 5, 5, 5, 4, 4, 4, 3, 2, 1])

function evaluation({ id, category, name, look = name, products }: Goods, index: number): Sent<MallEvaluation> {
  const draw = dice(`${name} ${index}`)
  // The newest evaluation has the full score, whatever the dice would say.
  const score = index === 0 ? 5 : scoreOf(draw)
  const texts = [1, 3, 4].some(outer => isWithin(category.id, outer)) ? food : things
  // Scores of 4 and 5 get good texts, 2 and 3 middling ones, and 1 a low one. The filters at the
  // end draw the same lines; the apology in `replyContent` differs and starts below 3.
  const says = score > 3 ? texts.good : score > 1 ? texts.middle : texts.low
  // Neighbours in a list have different writers and texts.
  const next = (list: string[]) => list[(id + index) % list.length]!
  // With 18 writers, a goods with id 20 has writer 5 at index 3, since 23 % 18 is 5. Writers
  // repeat after 18 evaluations.
  const member = next(members)
  // The times keep the list in order: index 0 is at most 2 days and 900 minutes old, which is 2
  // days and 15 hours, and index 1 at least 3 days.
  return {
    memberAvatar: picture('people', member),
    memberName: member,
    score,
    createTime: timeText(
      dayjs()
        .subtract(index * 2 + draw.between(1, 2), 'day')
        .subtract(draw.between(0, 900), 'minute'),
    ),
    specValues: draw.pick(products).values.join(' '),
    content: index === 4 ? LONG : draw.chance(0.12) ? '' : next(says),
    images: draw.chance(0.35)
      ? ['茶几', '后备箱', '服务区', '阳台']
          .slice(0, draw.between(1, 4))
          .map(place => picture('snapshot', `${look}~${place} ${index}`))
      : [],
    replyContent:
      score < 3 ? '非常抱歉给您带来不便，客服已联系您处理。' : draw.chance(0.2) ? '感谢支持，一路平安！' : '',
  }
}

const written = state<Record<number, Sent<MallEvaluation>[]>>(() => ({}))

/** What buyers have said of a goods, the newest first. */
export const evaluationsOf = (goods: Goods) =>
  (written[goods.id] ??= Array.from({ length: goods.evaluations }, (_, index) => evaluation(goods, index)))

/** The filters for the list of evaluations, by the names that the app sends. */
export const evaluationKinds: Record<string, (evaluation: Sent<MallEvaluation>) => boolean> = {
  // An evaluation can match this and one of the filters by score.
  hasPic: ({ images }) => !!images?.length,
  high: ({ score }) => Number(score) > 3,
  // That is 2 or 3, so a whole score from 1 to 5 belongs to exactly one of the three bands.
  middle: ({ score }) => Number(score) > 1 && Number(score) < 4,
  low: ({ score }) => Number(score) < 2,
}
