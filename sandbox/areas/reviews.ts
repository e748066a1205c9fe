/*
 * Makes up the reviews of stores and goods on request and adds those that members write. `draw`
 * builds one review from the id, its place in the list and its stars; the pages, the summaries and
 * the label counts all go through `reviewsOf` or `goodsReviewsOf`, so they describe the same
 * reviews. Reviews written by members are kept in `added` under the store's id and stand before
 * the drawn ones. Writing one also updates the rating in the store's shared record.
 */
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

/**
 * Praises get ids from 1 and complaints from 11, so the third level can offer both without a
 * clash. That holds for up to ten praises.
 */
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
  '带着老人孩子一起来的，收拾得干净，店员还主动帮忙拿东西。',
  '',
  '很不错，就是中午人多，建议错开时间过来，省得排队。',
  '跑这条线好几年了，每次路过都来。',
  '停车就能看见，很好找。',
  '第一次来，比想的好，返程还来。',
  '问路也耐心说，出门在外心里暖。',
]
const displeased = ['等了半个多小时，赶路的别来。', '很一般，还比以前贵了。', '']
const writers = ['戈壁长风', '追风的人', '伊犁小李', '老马识途', '一路向西', '雪域行者', '匿名用户']

const ofGoods = {
  texts: {
    pleased: [
      '比想的实在，下次路过还来拿。',
      '到店报了提货码就拿到了，前后不到一分钟。',
      '路上用手机下的单，到服务区休息的时候顺便取。东西和图上一样，包装也完好，店员还帮忙送到车上，出门在外省了不少心。',
      '',
      '第二次买了，和上次一样好。',
      '给同行的朋友也带了一份，都说不错。',
      '价格合适，店员态度也好。',
      '家里人看了都说好，返程再带一份。',
      '打开仔细看过，没有问题。',
    ],
    displeased: ['包装压坏了，店里说没有新的可以换。', '和图上不太一样。', ''],
  },
  labels: {
    praises: ['包装结实', '物美价廉', '质量好', '领取方便', '与图相符'],
    complaints: ['包装破损', '与图不符'],
  },
}
const added = state<Record<string, Sent<StoreReview>[]>>(() => ({}))

const ofStores = { texts: { pleased, displeased }, labels: { praises, complaints } }
/** Only stores that serve food or drinks are praised for their taste. */
const ofOthers = {
  ...ofStores,
  labels: { praises: ['环境整洁', '服务热情', '价格实惠'], complaints: ['等待时间长', '价格高'] },
}

/** Neighbours in a list have different writers and texts. */
function draw(
  id: string,
  index: number,
  stars: number,
  { texts, labels, pictures: photos }: typeof ofStores & { pictures: string[] },
): Sent<StoreReview> {
  const { between, chance, some } = dice(`review ${id} ${index}`)
  // The id must be numeric. Id 20 at index 3 gives 23, which is writer 23 % 7 = 2, and the next
  // review gets writer 3. With seven writers and nine pleased texts, the same pair comes back only
  // after 63 reviews.
  const next = (list: string[]) => list[(Number(id) + index) % list.length]!
  // The photos wrap around, so a short list repeats itself, but it must hold at least one.
  const pictures = Array.from({ length: between(1, 4) }, (_, place) => ({
    url: photos[(index + place) % photos.length]!,
  }))
  // Index 0 is 2 to 8 hours old and index 1 is 9 to 15, so the ages never overlap and the list
  // stays newest first. At index 0, 9, 18 and so on the stars go out as text, so whoever reads
  // `number` has to convert it.
  return {
    user: next(writers),
    createTime: hoursAgo(index * 7 + between(2, 8)),
    number: index % 9 ? stars : String(stars),
    content: next(stars > 3 ? texts.pleased : texts.displeased),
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
  const { storeName = '', classify, goodsList = [] } = store.record
  // A store whose `classify` is 0, 1 or 3 gets the labels about food.
  const about = [0, 1, 3].includes(Number(classify)) ? ofStores : ofOthers
  // The store's own picture comes first, so the list isn't empty even if no goods have an image.
  const pictures = [picture('store', storeName), ...goodsList.flatMap(({ img }) => img || [])]
  const drawn = store.stars.map((stars, index) => draw(id, index, stars, { ...about, pictures }))
  return [...(added[id] ?? []), ...drawn]
}

/** Every fifth goods has none yet. */
function goodsReviewsOf(goodsId: unknown): Sent<StoreReview>[] {
  const wares = pointsWares.find(({ record }) => String(record.id) === String(goodsId))
  // Unknown goods simply have no reviews, whereas an unknown store is refused.
  if (!wares || wares.record.id % 5 === 0) return []
  const about = { ...ofGoods, pictures: [wares.record.img!] }
  // Multiples of 40 have already returned above, so the second argument runs from 4 to 42: goods
  // 47 give 3 + 7 = 10.
  return drawStars(`goods ${goodsId}`, 3 + (wares.record.id % 40)).map((stars, index) => {
    const review = draw(String(goodsId), index, stars, about)
    return { ...review, head: review.user === '匿名用户' ? undefined : picture('people', review.user!) }
  })
}

on(getOrderCommentPageApi, ({ data }) => page(reviewsOf(data.storeId), data))
on(getOrderGoodsCommentPageApi, ({ data }) => page(goodsReviewsOf(data.goodsId), data))

function summaryOf(reviews: Sent<StoreReview>[]) {
  const stars = reviews.map(({ number }) => Number(number))
  const count = stars.length
  const ratio = (counts: (star: number) => boolean) =>
    count ? Math.round((stars.filter(counts).length / count) * 100) : 0
  const goodRatio = ratio(star => star > 3)
  const notBad = ratio(star => star > 2)
  // The shares are differences of rounded running totals, so they add up to exactly 100. One
  // review each of 5, 3 and 1 stars gives 33 good and 67 not bad, hence 34 in the middle and 33
  // bad. Without reviews the average is left out and `badRatio` is 0 instead of 100.
  return {
    avgStar: count ? stars.reduce((sum, star) => sum + star, 0) / count : undefined,
    count,
    goodRatio,
    centreRatio: notBad - goodRatio,
    badRatio: count && 100 - notBad,
  }
}

on(getOrderCommentCountApi, ({ data }) => summaryOf(reviewsOf(data.storeId)))
on(getOrderGoodsCommentCountApi, ({ data }) => {
  const { count, ...summary } = summaryOf(goodsReviewsOf(data.goodsId))
  return count ? { count, goodRatio: summary.goodRatio } : { count }
})

function labelCounts(reviews: Sent<StoreReview>[]) {
  const chosen = reviews.flatMap(({ labels = [] }) => labels.map(({ label }) => label))
  // These lists fix the order of the answer. A label in none of them isn't counted, and one that
  // stood in two would appear twice.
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
  // This must follow the insertion above, so that the new review counts in the rating. For an
  // unknown store the review is kept but nothing is rated.
  if (store) Object.assign(store.record, ratingOf(reviewsOf(storeId).map(review => Number(review.number))))
  return null
})
