import { mallRecord } from '@/api/answers'
import { getGoodsState } from '@/api/mallApi'
import { getCartNum } from '@/domain/mallSession'
import { isMallMember, isVisitor, jumpLogin, needMallMember } from '@/domain/session'
import { zqfStatEvent } from '@/domain/statistics'
import { succeeds, toast } from '@/platform/feedback'
import { type Pass, takePass } from '@/runtime'
import { useRootStore } from '@/store'
import { addForGuest, type MallCartGoods } from './guestCart'
import { ADDED, addForMember } from './memberCart'
import { getAddCartNum } from './quantities'
import { enqueueAdd } from './queue'

interface AddOptions {
  /** How many pieces to add; by default the smallest number that can be bought. */
  number?: number
  /** Lets visitors fill a cart on their phone; otherwise they log in first. */
  forGuests?: boolean
}

/** Adds the shop's id and name, which some lists of goods leave out. */
async function withShop(goods: MallCartGoods): Promise<MallCartGoods> {
  if (goods.storeId) return goods
  const { productId, goodsId } = goods
  const { storeId, storeName } = mallRecord(await getGoodsState({ productId, goodsId, source: '' }))?.storeInf ?? {}
  return { ...goods, storeId, storeName }
}

/** The token of an ended session whose member was already sent to the login. The member may now go on as a guest. */
let ended = ''

async function add(goods: MallCartGoods, { number, forGuests }: AddOptions, pass: Pass): Promise<boolean> {
  /** Gives true for members, even if they have left the page. Visitors still on the page are sent to the login. */
  const isMember = async () => (await isMallMember()) || needMallMember(pass)
  const { vuex_token: token } = useRootStore()
  const isGuest = forGuests && !(await isMallMember()) && (await isVisitor())
  // The session has ended, and the member doesn't know it yet. They are sent to the login first: if they logged in
  // later, that would delete the goods in their guest cart.
  if (isGuest && token && token !== ended) {
    if (pass()) {
      ended = token
      jumpLogin()
    }
    return false
  }
  if (!isGuest && !(await isMember())) return false

  const added = await succeeds(async () => {
    const count = number ?? getAddCartNum(goods.productId!)
    if (!isGuest)
      return enqueueAdd(() => addForMember(goods.productId, count, pass)).catch(async failure => {
        if (await isMember()) throw failure
        ended = token
        throw { isFormer: true }
      })
    addForGuest(await withShop(goods), await count)
    toast(ADDED)
  }, '加入购物车失败')
  // Counts the cart after a failure, too: the goods may have arrived, and only the answer got lost.
  void getCartNum()
  if (added) zqfStatEvent({ behaviorType: 'cart', goodsId: goods.goodsId, storeId: goods.storeId })
  return added
}

const adding = new Map<string, Promise<boolean>>()

/**
 * Puts a product into the mall's cart, tells the member whether that has worked, and gives true if so. Further taps add
 * nothing while a request for the same product and number is under way.
 */
export function addToCart(goods: MallCartGoods, options: AddOptions = {}, pass = takePass()): Promise<boolean> {
  const wanted = [goods.productId, options.number].join()
  const work = adding.get(wanted) ?? add(goods, options, pass).finally(() => adding.delete(wanted))
  adding.set(wanted, work)
  return work
}
