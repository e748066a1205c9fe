import { watch, type Ref } from 'vue'
import { payInWechat, type Payment } from '@/platform/payment'
import type { PayMsg } from '@/types'

/**
 * Pays with the parameters of an answer. What WeChat says is a hint; the order decides. It may never say anything: whoever
 * then closes the popup that pays, if there is one, has the order asked later.
 */
export function payByWechat(payMsg: PayMsg, show?: Ref<boolean>): Promise<Payment | 'unsaid'> {
  const paying = payInWechat(payMsg).catch(failure => {
    console.error(failure)
    throw { msg: '支付失败' }
  })
  if (!show) return paying
  const isClosed = new Promise<'unsaid'>(resolve => watch(show, isOpen => isOpen || resolve('unsaid'), { once: true }))
  return Promise.race([paying, isClosed])
}
