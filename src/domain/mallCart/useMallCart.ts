import { computed, shallowRef } from 'vue'
import { mallRecord, toldAnswer } from '@/api/answers'
import {
  changeCartCount,
  changeCartPromotion,
  checkCartLines,
  deleteCartLines,
  getMallCart,
  keepCartLines,
} from '@/api/mallApi'
import { useRecord } from '@/components/pagedList'
import { getCartNum } from '@/domain/mallSession'
import { asMallMember, isVisitor } from '@/domain/session'
import { tellFailure, toast } from '@/platform/feedback'
import { setStorage } from '@/platform/storage'
import { onReturn, useIsHere, useSayHere } from '@/runtime'
import { guestCart } from '@/store'
import type { CartPromotion, MallCart, MallCartLine, MallResponse } from '@/types'
import { useAppEvent } from '@/utils/events'
import { failureText } from '@/utils/failures'
import { numeric } from '@/utils/values'
import { changeLines, isShort, lineId, mallCartLines } from './lines'
import { forgetUnanswered } from './memberCart'
import { enqueue, enqueueCount, findSettled, isLastChange } from './queue'

type Change = (line: MallCartLine) => MallCartLine | undefined

const idsOf = (lines: MallCartLine[]) => lines.map(({ cartId }) => cartId).join()

/**
 * The mall's cart. A member's cart is on the server, a guest's cart on the phone. Changes show at once. The server
 * answers each change with the whole cart, but the page shows only the answer to the last change.
 */
export function useMallCart() {
  const isHere = useIsHere()
  const sayHere = useSayHere()
  const isGuest = shallowRef(false)
  const { record: cart, frame, refresh } = useRecord(load)
  /** The cart as the server has last sent it. Shown again when a change fails. */
  let known: MallCart | undefined

  async function load(): Promise<MallCart | undefined> {
    isGuest.value = await isVisitor()
    if (isGuest.value) return changeLines(guestCart() ?? {}, line => line)
    await asMallMember()
    void getCartNum()
    const found = await findSettled(async () => mallRecord(await getMallCart()) ?? {})
    forgetUnanswered()
    known = found
    return found
  }

  onReturn(() => refresh())
  // Ordered goods leave the cart when their order is created, which may happen after the member has come back here.
  useAppEvent('getOrderList', () => isHere() && refresh())

  /** Sends a change to the server, which answers with the new cart. */
  async function take(send: () => Promise<MallResponse<MallCart>>): Promise<void> {
    const changed = mallRecord(await send())
    known = changed ?? known
    if (!isLastChange()) return
    if (changed) cart.value = changed
    else void refresh()
  }

  /** The last failure that the member was told of. Several changes can share a failure, which is told only once. */
  let told: unknown
  async function recover(failure: unknown): Promise<void> {
    if (failure === told) return
    told = failure
    sayHere(() => tellFailure(failure))
    cart.value = known
    await refresh()
  }

  function show(change: Change) {
    const changed = changeLines(cart.value ?? {}, change)
    if (isGuest.value) {
      cart.value = changed
      setStorage('cart_list', changed)
      void getCartNum()
    }
    // The total stays until the server answers: for members it also depends on promotions, which only the server knows.
    else cart.value = { ...changed, totalAmount: cart.value?.totalAmount }
  }

  /** Shows a change at once and sends it to the server. Gives true when it has arrived. */
  async function apply(change: Change, send: () => Promise<MallResponse<MallCart>>): Promise<boolean> {
    show(change)
    if (isGuest.value) return true
    try {
      await enqueue(() => take(send))
      void getCartNum()
      return true
    } catch (failure) {
      await recover(failure)
      return false
    }
  }

  const among = (lines: MallCartLine[], change: Change): Change => {
    const ids = new Set(lines.map(lineId))
    return line => (ids.has(lineId(line)) ? change(line) : line)
  }

  const tick = (lines: MallCartLine[], ticked: boolean) =>
    apply(
      among(lines, line => ({ ...line, isChecked: numeric(Number(ticked && !isShort(line))) })),
      () => checkCartLines({ cartIds: idsOf(lines), checked: Number(ticked) }),
    )

  function setCount(line: MallCartLine, number: number) {
    show(among([line], known => ({ ...known, buyNum: numeric(number) })))
    if (isGuest.value) return
    enqueueCount(lineId(line), () =>
      take(() => changeCartCount({ cartId: line.cartId, number })).catch(failure => {
        void recover(failure)
        throw failure
      }),
    )
  }

  /** Removes lines. If the answer gets lost, the cart is loaded to see whether they are gone. */
  const takeOut = (lines: MallCartLine[], send: typeof deleteCartLines) =>
    apply(
      among(lines, () => undefined),
      () =>
        send({ cartIds: idsOf(lines) })
          .then(toldAnswer)
          .catch(async failure => {
            if (failureText(failure)) throw failure
            const found = await getMallCart()
            const left = mallCartLines(mallRecord(found)).map(lineId)
            if (lines.some(line => left.includes(lineId(line)))) throw failure
            return found
          }),
    )

  async function remove(lines: MallCartLine[]) {
    if (await takeOut(lines, deleteCartLines)) toast('删除成功！', { icon: 'success' })
  }

  async function moveToFavourites(lines: MallCartLine[]) {
    if (isGuest.value) return
    if (await takeOut(lines, keepCartLines)) toast('收藏成功')
  }

  async function promote(line: MallCartLine, { promotionDes, promotionId, promotionType }: CartPromotion) {
    const done = await apply(
      among([line], known => ({ ...known, promotionId, promotionType })),
      () =>
        changeCartPromotion({ cartId: line.cartId, promotionDescription: promotionDes, promotionId, promotionType }),
    )
    if (done) toast('修改成功！')
  }

  const isEmpty = computed(() => !cart.value?.storeCartGroupList?.length)

  return { cart, frame, refresh, isGuest, isEmpty, tick, setCount, remove, moveToFavourites, promote }
}
