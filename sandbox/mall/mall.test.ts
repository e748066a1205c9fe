// @vitest-environment node
import { beforeEach, expect, test } from 'vitest'
import {
  addToMallCart,
  checkPurchase,
  getCartCount,
  getCouponOffers,
  getGoodsFilters,
  getGoodsState,
  getMallGoods,
  getProductInfo,
  getSearchWords,
  getTopCategories,
} from '@/api/mallApi'
import type { MallCategory, MallFilters, MallSpec, MallSpecValue } from '@/types'
import { ask, make, mallHeaders, startAnew } from '../testing'
import { goodsNamed, stock } from './stock'

/**
 * The id of a goods' first product, unless another place is given.
 */
const productOf = (name: string, place = 0) => goodsNamed(name).products[place]!.id

// The tests put goods into carts and trigger events such as the end of an activity, so each needs
// a fresh start.
beforeEach(startAnew)

const [FIRST, SUPER] = ['13800000001', '13800000002']
// The columns are the title, who buys, the goods, the price that the member has seen, the number
// of pieces, the expected refusal and an optional event beforehand. The refusals are the numbers
// from `obstacles.ts`: 1 is short stock, 3 off the shelf, 5 a changed promotion, 7 a changed price
// and 9 another reason. Shelf, stock and steps are checked before the price there, so 1, 3 and 9
// don't depend on the price given.
test.each([
  ['a member can buy at the lower price of a running activity', FIRST, '若羌灰枣', 29.9, 1, undefined],
  ['the usual price is refused while an activity makes the product cheaper', FIRST, '若羌灰枣', 39.9, 1, 5],
  ['an activity’s price is refused after its end', FIRST, '若羌灰枣', 29.9, 1, 5, 'endPriceActivity'],
  ['a member pays the usual price after an activity', FIRST, '若羌灰枣', 39.9, 1, undefined, 'endPriceActivity'],
  ['an old price is refused after the mall has changed it', FIRST, '玻璃水2L', 9.9, 1, 7, 'changeMallPrice'],
  ['a member can buy at the usual price', FIRST, '车载保温杯', 89, 1, undefined],
  ['a super member can buy at the price for super members', SUPER, '车载保温杯', 79, 1, undefined],
  ['the price for super members is refused to other members', FIRST, '车载保温杯', 79, 1, 7],
  ['a sold-out product can’t be ordered', FIRST, '遮阳挡', 35, 1, 1],
  ['a product that is no longer on sale can’t be ordered', FIRST, '昭苏蜂蜜', 68, 1, 3],
  ['a member can’t buy more pieces than an activity offers at its price', FIRST, '桑葚干 500g 袋装', 28.9, 37, 1],
  ['a member can’t buy 4 pieces of a product that is sold by 2, 5 or 8', FIRST, '木垒鹰嘴豆', 19.9, 4, 9],
])('%s', async (_, phone, name, productPrice, number, refusal, action = '') => {
  // The event has to come before the purchase, so that the price in the row is the one seen
  // earlier.
  if (action) await make(action)
  const purchase = { productId: productOf(name), number, productPrice }
  const answer = await ask(checkPurchase, purchase, await mallHeaders(phone))
  // A refusal has the answer's state 267 and its reason in `data.state`; an accepted purchase has
  // 200 and no reason.
  expect([answer.state, answer.data?.state]).toEqual(refusal ? [267, refusal] : [200, undefined])
})

test('the number at the mall’s cart counts products, not pieces', async () => {
  const headers = await mallHeaders(FIRST)
  const add = async (name: string, number: number) =>
    (await ask(addToMallCart, { productId: productOf(name), number }, headers)).state
  expect((await ask(getCartCount, {}, headers)).data).toBe(3)
  // The additions run one after another, as each is awaited before the next. Two of them succeed
  // for the same product, yet the count below rises only from 3 to 4.
  expect([await add('木垒鹰嘴豆', 5), await add('木垒鹰嘴豆', 5), await add('木垒鹰嘴豆', 2)]).toEqual([200, 200, 255])
  expect((await ask(getCartCount, {}, headers)).data).toBe(4)
})

test('a member can choose a colour or size only if the product exists in that combination', async () => {
  const { id: goodsId } = goodsNamed('车载保温杯')
  const { data } = await ask(getGoodsState, { goodsId })
  // The test relies on the order of the specs: colour, size, lid.
  const [colours, sizes, lids] = data.specs.map(({ specValueList }: MallSpec) => specValueList)
  const choose = async (...values: MallSpecValue[]) => {
    // The ids of the chosen values, joined by commas; the choice may leave out some specs.
    const specValueIds = values.map(({ specValueId }) => specValueId).join()
    const { defaultProduct, specs } = (await ask(getProductInfo, { goodsId, specValueIds })).data
    // One digit for each value of a spec, joined into one string per spec. A 1 stands at the place
    // of the chosen value, a 2 at one that can be chosen with the others, and a 3 at one that
    // can't.
    const states = ({ specValueList }: MallSpec) => specValueList!.map(({ checkState }) => checkState).join('')
    return [defaultProduct?.getSpecValues, specs.map(states)]
  }
  expect(await choose(colours[1], sizes[0], lids[1])).toEqual(['雪山白 480ml 吸管盖', ['2133', '13', '21']])
  // A value is chosen for every spec, but there is no such product, so `defaultProduct` is
  // missing.
  expect(await choose(colours[1], sizes[1], lids[0])).toEqual([undefined, ['2122', '21', '13']])
  // With only the colour chosen, '23' rules out the second size, which is why the choice before
  // this one found no product.
  expect(await choose(colours[1])).toEqual([undefined, ['2122', '23', '22']])
})

test('each filter of a mall category finds goods, and each suggested search word as many as it promises', async () => {
  const total = async (query: object) => (await ask(getMallGoods, query)).data.pagination.total
  const filters: MallFilters = (await ask(getGoodsFilters, { categoryId: 1 })).data
  // The defaults let the test go on if a kind of filter is missing; it then adds no queries.
  const { categoryList = [], brandList = [], attributeList = [] } = filters
  const values = attributeList.flatMap(({ attributeValueList = [] }) => attributeValueList)
  // Brands and attributes are tried within category 1, whose filters they are, while each category
  // is tried by itself.
  const queries = [
    ...categoryList.map(({ categoryId }) => ({ categoryIds: categoryId })),
    ...brandList.map(({ brandId }) => ({ categoryIds: 1, brandIds: brandId })),
    ...values.map(({ valueId }) => ({ categoryIds: 1, attributeInfo: valueId })),
  ]
  // The query serves as the message, so a failure shows which filter finds nothing.
  for (const query of queries) expect(await total(query), JSON.stringify(query)).toBeGreaterThan(0)
  // The promised number must match exactly, unlike the filters above, which just need to find
  // something.
  for (const { wordsContent, searchGoodsNum } of (await ask(getSearchWords, { keyWord: '枣' })).data)
    expect(await total({ keyword: wordsContent })).toBe(searchGoodsNum)
  expect(await total({ categoryIds: 1 })).toBeGreaterThan(200)
  // A set drops duplicates, so its size equals the length only if no two goods share an id.
  expect(new Set(stock.map(({ id }) => id)).size).toBe(stock.length)
})

test('two links on the mall’s home lead to goods, and each tab of its coupon centre to coupons', async () => {
  const total = async (query: object) => (await ask(getMallGoods, query)).data.pagination.total
  const { data: categories }: { data: MallCategory[] } = await ask(getTopCategories)
  const vouchers = categories.find(({ categoryName }) => categoryName === '卡券兑换')
  // The category's id is looked up by name above, so this fails as well if the category is no
  // longer among the top ones.
  expect(await total({ categoryIds: vouchers!.categoryId })).toBe(4)
  expect(await total({ keyword: '日用百货' })).toBeGreaterThan(6)

  const offers = async (query: object) => (await ask(getCouponOffers, query)).data
  // The tabs come from an answer without a category, and each is then asked for by its id. Its
  // name is the message if it turns out empty.
  for (const { categoryId, categoryName } of (await offers({})).categoryList)
    expect((await offers({ categoryId })).couponList, categoryName).not.toEqual([])
})
