/*
 * Carries out what a member does with a mall order: cancelling, confirming receipt, deleting,
 * paying and changing the address. The first three describe their request as a `Change`, which
 * `carryOut` sends; if the request fails, the order is loaded anew and `isMade` judges whether the
 * change went through after all. Receipt and deletion ask one question first, while cancelling
 * also collects a reason in a popup. Paying and changing the address only open other pages.
 */
import { mallAnswer, mallRecord, toldAnswer } from '@/api/answers'
import { cancelMallOrder, deleteMallOrder, getMallOrder, getMallReasons, receiveMallOrder } from '@/api/mallApi'
import ReasonSheet from '@/components/ReasonSheet.vue'
import { cancelButtons } from '@/domain/order'
import { cancelOnce } from '@/domain/pay'
import { confirm, succeeds, toast } from '@/platform/feedback'
import { showPopup } from '@/platform/popup'
import { jump, pageUrl } from '@/runtime'
import type { MallOrderDetail, MallReason, MallResponse } from '@/types'
import { appEvents } from '@/utils/events'
import { lookUp, orArrived } from '@/utils/failures'
import { listOf, num } from '@/utils/values'
import { mallOrderStates, type MallOrderView, NO_SUCH_ORDER } from './order'

interface Change {
  send: () => Promise<MallResponse>
  /** Called after a failed request, with the order loaded anew. True if the change was made, undefined if unclear. */
  isMade: (found: MallResponse<MallOrderDetail>) => boolean | undefined
  done: string
}

/**
 * Without `data` the result is `data` itself and not false, so an order that wasn't found isn't
 * mistaken for one that is in another state.
 */
const isIn = ({ data }: MallResponse<MallOrderDetail>, ...states: number[]) =>
  data && states.includes(num(data.orderState))

async function carryOut({ orderSn }: MallOrderView, { send, isMade, done }: Change) {
  const look = async () => toldAnswer(await getMallOrder({ orderSn }))
  const made = orArrived(send().then(mallAnswer), async () => isMade(await lookUp(look)))
  // Emitted after a failure too, since the order may have changed all the same. `finally` passes
  // the failure on, so the toast below appears only for a change that was made.
  const answer = await made.finally(() => appEvents.emit('getOrderList'))
  toast(answer?.msg || done)
}

/** Asks the member first, and then changes the order. */
const confirmOrderChange = (order: MallOrderView, text: string, wanted: Change) =>
  confirm({ title: '提示', text, work: () => carryOut(order, wanted) })

const REASONS_TO_CANCEL = 104

export async function cancelOrder(order: MallOrderView): Promise<boolean> {
  const { parentSn, losesDeposit } = order
  const ask = (text: string, work?: () => Promise<void>) => confirm({ title: '提示', text, work, ...cancelButtons })
  // Refusing here ends the cancellation before the reasons are shown. Without `work`, this
  // question only asks and sends nothing.
  if (losesDeposit && !(await ask('取消该订单定金不予退还,确定取消?'))) return false
  const isCancelled = await showPopup<boolean>(ReasonSheet, answer => ({
    title: '取消原因',
    confirmText: '确定取消',
    cancelText: '暂不取消',
    otherwise: { reasonId: -1 },
    load: async () => listOf(mallRecord(await getMallReasons({ type: REASONS_TO_CANCEL }))),
    async onChoose({ reasonId }: MallReason) {
      let isDone = false
      const cancellation: Change = {
        // The cancellation goes by `parentSn`, but `carryOut` looks the order up by its `orderSn`
        // to see whether it worked.
        send: () => cancelOnce(String(parentSn), () => cancelMallOrder({ parentSn, reasonId }).then(mallAnswer)),
        isMade: found => isIn(found, mallOrderStates.cancelled, mallOrderStates.closed),
        done: '订单已取消',
      }
      // `work` returns nothing, so its outcome travels in `isDone`. There are three ends: success
      // answers true, a refusal answers false, and a consent whose request failed gives no answer.
      const work = async () => void (isDone = await succeeds(() => carryOut(order, cancellation)))
      const isSure = await ask('确定取消该订单?', work)
      // After a failure the list of reasons stays open for another try.
      if (isDone || !isSure) answer(isDone)
    },
  }))
  // Anything but a true answer from the popup counts as not cancelled.
  return !!isCancelled
}

export const receiveOrder = (order: MallOrderView): Promise<boolean> =>
  confirmOrderChange(order, '确认收货?', {
    send: () => receiveMallOrder({ orderSn: order.orderSn }),
    isMade: found => isIn(found, mallOrderStates.completed),
    done: '收货成功！',
  })

export const deleteOrder = (order: MallOrderView): Promise<boolean> =>
  confirmOrderChange(order, '确定删除该订单?', {
    send: () => deleteMallOrder({ orderSn: order.orderSn }),
    // A deleted order has no state left to compare, so the proof is the mall's answer that there
    // is no such order.
    isMade: ({ state }) => state === NO_SUCH_ORDER,
    done: '删除成功',
  })

/** Opens the page where the member pays for the order, or first confirms it if the balance is due. */
export function payOrder({ due, orderSn, paySn, lines }: MallOrderView, payMethodType: 'orderList' | 'orderDetail') {
  // Only the first line of the order goes to the confirmation page. The default keeps an order
  // without lines from throwing here; its ids are then undefined.
  const [{ goodsId, productId, productNum } = {}] = lines
  if (due === 'balance')
    jump(pageUrl('pagesMall/view/order/confirmOrder', { goodsId, productId, numbers: productNum, ifcart: 2, orderSn }))
  else jump(pageUrl('pagesMall/view/order/pay', { paySn, payMethodType }))
}

const sources = { orderList: 2, orderDetail: 3 }

/** Opens the member's addresses, to choose another one for the order. */
export const changeAddress = (
  { orderSn, receiverAddress = '', receiverMobile = '' }: MallOrderView,
  from: keyof typeof sources,
) =>
  jump(
    pageUrl('pagesMall/view/address/list', {
      source: sources[from],
      orderSn,
      sourceOrderAddress: `${receiverAddress},${receiverMobile}`,
    }),
  )
