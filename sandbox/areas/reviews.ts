import {
  createOrderCommentApi,
  getCommentLabelApi,
  getOrderCommentCountApi,
  getOrderCommentLabelApi,
  getOrderCommentPageApi,
  getOrderGoodsCommentCountApi,
  getOrderGoodsCommentLabelApi,
  getOrderGoodsCommentPageApi,
} from '@/api/lzApi'
import type { Sent, StoreReview } from '@/types'
import { on, page, picture, Refusal, state } from '../kit'
import { member } from '../members'
import { dice } from '../network/dice'
import { pointsWares } from '../network/pointsGoods'
import { drawStars, ratingOf, stores } from '../network/stores'
import { hoursAgo, timeText } from '../times'

const praises = ['味道好', '分量足', '上菜快', '环境整洁', '服务热情', '价格实惠']
const complaints = ['等待时间长', '分量少', '价格高', '环境嘈杂']

const labelsOf = (labels: string[], from: number) => labels.map((label, index) => ({ id: from + index, label }))
const levels = [
  { type: 1, content: '非常不满意，各方面都很差', labels: labelsOf(complaints, 11) },
  { type: 2, content: '不满意，比较差', labels: labelsOf(complaints, 11) },
  { type: 3, content: '一般，还需改善', labels: [...labelsOf(complaints, 11), ...labelsOf(praises.slice(0, 2), 1)] },
  { type: 4, content: '比较满意，仍可改善', labels: labelsOf(praises, 1) },
  { type: 5, content: '超满意，无可挑剔', labels: labelsOf(praises, 1) },
]

/** Restaurants, shops and hotels get the same texts, so these name no dishes. */
const pleased = [
  '东西实在，价格和城里差不多，赶路的时候能有这么一家店太满足了。',
  '店员手脚快，没等几分钟就又上路了。',
  '带着老人孩子一起，店里宽敞干净，店员还主动帮忙拿东西。',
  '很不错，就是中午人多，建议错开时间过来，省得排队。',
  '',
]
const displeased = ['等了半个多小时，赶路的别来。', '很一般，还比以前贵了。', '']
const writers = ['戈壁长风', '林间小路', '天山来客', '老马识途', '一路向西', '雪域行者', '匿名用户']

const ofGoods = {
  texts: {
    pleased: [
      '用积分换的，比想的实在，下次路过还换。',
      '到店报了提货码就拿到了，前后不到一分钟。',
      '在服务区临时要用，正好积分够。东西和图上一样，做工不错，店员还帮忙试了一下能不能用，出门在外省了不少心。',
      '',
    ],
    displeased: ['包装压坏了，店里说没有新的可以换。', '和图上的颜色不一样。', ''],
  },
  labels: {
    praises: ['包装结实', '物美价廉', '路上实用', '领取方便', '送人体面'],
    complaints: ['包装破损', '与图不符'],
  },
}
const added = state<Record<string, Sent<StoreReview>[]>>(() => ({}))

const ofStores = { texts: { pleased, displeased }, labels: { praises, complaints } }

function draw(
  seed: string,
  index: number,
  stars: number,
  { texts, labels, pictures: photos }: typeof ofStores & { pictures: string[] },
): Sent<StoreReview> {
  const { between, chance, pick, some } = dice(`review ${seed} ${index}`)
  const pictures = Array.from({ length: between(1, 4) }, (_, place) => ({
    url: photos[(index + place) % photos.length]!,
  }))
  return {
    user: pick(writers),
    createTime: hoursAgo(index * 7 + between(2, 20)),
    number: index % 9 ? stars : String(stars),
    content: pick(stars > 3 ? texts.pleased : texts.displeased),
    labels: some(stars > 3 ? labels.praises : labels.complaints, 0.3).map(label => ({ label })),
    pictureUrl: chance(0.3) ? JSON.stringify(pictures) : '',
  }
}

const storeOf = (id: unknown) => stores.find(({ record }) => String(record.id) === String(id))

/** What members have said about a store, the newest first. */
function reviewsOf(storeId: unknown): Sent<StoreReview>[] {
  const id = String(storeId)
  const store = storeOf(id)
  if (!store) throw new Refusal('店铺不存在')
  const { storeName = '', goodsList = [] } = store.record
  const pictures = [picture('store', storeName), ...goodsList.flatMap(({ img }) => img || [])]
  const drawn = store.stars.map((stars, index) => draw(id, index, stars, { ...ofStores, pictures }))
  return [...(added[id] ?? []), ...drawn]
}

/** Every fifth goods has none yet. */
function goodsReviewsOf(goodsId: unknown): Sent<StoreReview>[] {
  const wares = pointsWares.find(({ record }) => String(record.id) === String(goodsId))
  if (!wares || wares.record.id % 5 === 0) return []
  const about = { ...ofGoods, pictures: [wares.record.img!] }
  return drawStars(`goods ${goodsId}`, 3 + (wares.record.id % 40)).map((stars, index) => ({
    ...draw(String(goodsId), index, stars, about),
    head: index % 3 ? picture('people', index) : undefined,
  }))
}

on(getOrderCommentPageApi, ({ data }) => page(reviewsOf(data.storeId), data))
on(getOrderGoodsCommentPageApi, ({ data }) => page(goodsReviewsOf(data.goodsId), data))

function summaryOf(reviews: Sent<StoreReview>[]) {
  const stars = reviews.map(({ number }) => Number(number))
  const count = stars.length
  const ratio = (counts: (star: number) => boolean) =>
    count ? Math.round((stars.filter(counts).length / count) * 100) : 0
  return {
    avgStar: count ? stars.reduce((sum, star) => sum + star, 0) / count : undefined,
    count,
    goodRatio: ratio(star => star > 3),
    centreRatio: ratio(star => star === 3),
    badRatio: ratio(star => star < 3),
  }
}

on(getOrderCommentCountApi, ({ data }) => summaryOf(reviewsOf(data.storeId)))
on(getOrderGoodsCommentCountApi, ({ data }) => {
  const { count, ...summary } = summaryOf(goodsReviewsOf(data.goodsId))
  return count ? { count, goodRatio: summary.goodRatio } : { count }
})

function labelCounts(reviews: Sent<StoreReview>[]) {
  const chosen = reviews.flatMap(({ labels = [] }) => labels.map(({ label }) => label))
  return [praises, ofGoods.labels.praises, complaints, ofGoods.labels.complaints]
    .flat()
    .map(label => ({ label, count: chosen.filter(other => other === label).length }))
    .filter(({ count }) => count)
}

on(getOrderCommentLabelApi, ({ data }) => labelCounts(reviewsOf(data.storeId)))
on(getOrderGoodsCommentLabelApi, ({ data }) => labelCounts(goodsReviewsOf(data.goodsId)))

on(getCommentLabelApi, () => levels)

on(createOrderCommentApi, call => {
  const { storeId, number, content, labelJson = [], isAnonymous } = call.data
  const { nickname } = member(call)
  ;(added[storeId] ??= []).unshift({
    user: isAnonymous ? '匿名用户' : nickname,
    createTime: timeText(),
    number,
    content,
    labels: labelJson.map((label: string | { label: string }) => (typeof label === 'string' ? { label } : label)),
    pictureUrl: '',
  })
  const store = storeOf(storeId)
  if (store) Object.assign(store.record, ratingOf(reviewsOf(storeId).map(review => Number(review.number))))
  return null
})
