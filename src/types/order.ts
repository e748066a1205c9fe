import type { Numeric } from './wire'

/** What tells how far an order has come. */
export interface OrderProgress {
  /** 1 paid, 2 waiting for payment, 3 refunded, 4 cancelled, 5 closed. */
  payStatus?: Numeric
  /** Of an order to pick up: 1 done, 2 waiting. Absent before the payment. */
  pickStatus?: Numeric | null
  /** Of an order to deliver: 1 done, 2 waiting for dispatch, 3 on its way. Absent before the payment. */
  deliveryStatus?: Numeric | null
  type?: Numeric
}
