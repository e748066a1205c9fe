import { payInWechat, type Payment } from '@/platform/payment'
import type { PayMsg } from '@/types'

/** Pays with the parameters of an answer. What WeChat says is a hint; the order decides. */
export const payByWechat = (payMsg: PayMsg): Promise<Payment> =>
  payInWechat(payMsg).catch(failure => {
    console.error(failure)
    throw { msg: '支付失败' }
  })
