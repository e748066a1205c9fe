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
  /** The least that can be bought, unless given. */
  number?: number
  /** Lets visitors fill a cart on their phone; otherwise they log in first. */
  forGuests?: boolean
}

/** Some lists don't say who sells their goods. */
async function withShop(goods: MallCartGoods): Promise<MallCartGoods> {
  if (goods.storeId) return goods
  const { productId, goodsId } = goods
  const { storeId, storeName } = mallRecord(await getGoodsState({ productId, goodsId, source: '' }))?.storeInf ?? {}
  return { ...goods, storeId, storeName }
}

/** The ended session whose member has been sent to the login. */
let ended = ''

async function add(goods: MallCartGoods, { number, forGuests }: AddOptions, pass: Pass): Promise<boolean> {
  /** Members get their goods also when they have gone on; no login opens there. */
  const isMember = async () => (await isMallMember()) || needMallMember(pass)
  const { vuex_token: token } = useRootStore()
  const isGuest = forGuests && !(await isMallMember()) && (await isVisitor())
  // They still take themselves for a member, and a login drops a guest's cart.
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
  // Also after a failure: the goods may be there, and only the answer lost.
  void getCartNum()
  if (added) zqfStatEvent({ behaviorType: 'cart', goodsId: goods.goodsId, storeId: goods.storeId })
  return added
}

const adding = new Map<string, Promise<boolean>>()

/**
 * Puts a product into the mall's cart and says what came of it. While it is on its way, a further tap adds no more, unless
 * it names another number.
 */
export function addToCart(goods: MallCartGoods, options: AddOptions = {}, pass = takePass()): Promise<boolean> {
  const wanted = [goods.productId, options.number].join()
  const work = adding.get(wanted) ?? add(goods, options, pass).finally(() => adding.delete(wanted))
  adding.set(wanted, work)
  return work
}
