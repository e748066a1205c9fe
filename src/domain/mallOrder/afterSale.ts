import { mallRecord } from '@/api/answers'
import { startAfterSale } from '@/api/mallApi'
import { succeeds } from '@/platform/feedback'
import { jump, pageUrl, useBusy, useIsHere } from '@/runtime'
import { num, type Readable } from '@/utils/values'
import { mallOrderStates } from './order'

const UNSENT = 100

interface LineToReturn {
  orderSn?: string
  orderProductId?: string | number
  /** How far its order was when the member last saw it. */
  orderState?: Readable
}

/**
 * Leads to the application for a line, if the mall lets it begin. What hasn't been sent can only be refunded; for
 * everything else there is a choice.
 */
export function useAfterSaleStart(from: 'orderDetail' | 'refundDetail') {
  const isHere = useIsHere()
  return useBusy((_, line: LineToReturn) => succeeds(() => begin(line)))

  async function begin(line: LineToReturn) {
    const { orderSn, orderProductId } = line
    const { order, orderProduct } = mallRecord(await startAfterSale({ orderSn, orderProductId })) ?? {}
    if (!isHere()) return
    const state = num(order?.orderState ?? line.orderState)
    const isPartlySent = state === mallOrderStates.partlyShipped
    const isUnsent = state === mallOrderStates.toShip || (isPartlySent && num(orderProduct?.afsButton) === UNSENT)
    const replaces = from === 'refundDetail' && !isPartlySent
    const query = { orderSn, orderProductId, sourceType: replaces ? 'orderDetail' : from }
    jump(pageUrl(isUnsent ? 'pagesMall/view/refund/applyRefund' : 'pagesMall/view/refund/selectService', query), {
      type: replaces ? 'redirectTo' : undefined,
    })
  }
}
