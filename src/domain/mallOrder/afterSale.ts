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
  /** The order's state as the page shows it, in case the mall's answer names none. */
  orderState?: Readable
}

/**
 * Opens the form in which the member asks for a refund or return of a product, if the mall allows it. Goods that
 * haven't been sent can only be refunded; for all others the member first chooses between refund and return.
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
