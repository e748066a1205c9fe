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
    '味道很正，和在当地吃的一样。',
    '家里老人孩子都爱吃，第三次买了。',
    '个头均匀，没有坏的，包装也结实。',
    '开车的时候放一袋在手边，提神又顶饿。',
    '甜度刚好，不是那种加了糖的甜。',
    '上次在服务区尝过，这次直接网上下单，送到家门口。',
  ],
  middle: ['味道还可以，比想的小一点。', '东西不错，就是路上走了六天。'],
  low: ['有几颗压碎了，客服让拍照，还在等。', '袋子漏气，口感受了影响。'],
}
const things = {
  good: [
    '做工扎实，没有异味，放车里正合适。',
    '跑了一趟伊犁，全程用着，很省心。',
    '比服务区货架上的还便宜，发货也快。',
    '说明书清楚，十分钟就弄好了。',
    '颜色和图片一样，拿在手里有分量。',
    '朋友看了也要买，帮他又下了一单。',
  ],
  middle: ['能用，细节一般。', '东西没问题，快递盒子压扁了。'],
  low: ['用了两次就不灵了，已申请售后。', '和描述有出入，尺寸小了一圈。'],
}
const LONG =
  '从乌鲁木齐出发，连霍高速一路开到喀什，来回三千多公里，这是路上用得最多的一件东西。先说优点：结实，放得稳，急刹车也没有掉下来；再说不足：收起来的时候要多试几次才顺手。总的来说对得起这个价钱，下次回家还会给父母带一份，也推荐给常跑长途的朋友们。'

const scoreOf = (draw: Dice) => draw.pick([5, 5, 5, 5, 5, 5, 4, 4, 4, 3, 2, 1])

function evaluation({ category, name, look = name, products }: Goods, index: number): Sent<MallEvaluation> {
  const draw = dice(`${name} ${index}`)
  const score = index === 0 ? 5 : scoreOf(draw)
  const texts = isWithin(category.id, 1) ? food : things
  const says = score > 3 ? texts.good : score > 1 ? texts.middle : texts.low
  const member = draw.pick(members)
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
    content: index === 4 ? LONG : draw.chance(0.12) ? '' : draw.some(says, 0.4).join('') || draw.pick(says),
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
  hasPic: ({ images }) => !!images?.length,
  high: ({ score }) => Number(score) > 3,
  middle: ({ score }) => Number(score) > 1 && Number(score) < 4,
  low: ({ score }) => Number(score) < 2,
}
