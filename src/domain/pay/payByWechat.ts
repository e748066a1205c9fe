import { watch, type Ref } from 'vue'
import { payInWechat } from '@/platform/payment'
import type { PayMsg } from '@/types'
import type { Said } from './payments'

/**
 * Pays with the parameters of an answer. What WeChat says is a hint; the order decides. It may never say anything: whoever
 * then closes the popup that pays, if there is one, no longer waits for it.
 */
export function payByWechat(payMsg: PayMsg, show?: Ref<boolean>): Promise<Said> {
  const paying = payInWechat(payMsg).catch(failure => {
    console.error(failure)
    throw { msg: '支付失败' }
  })
  if (!show) return paying
  const isClosed = new Promise<Said>(resolve =>
    watch(show, isOpen => isOpen || resolve({ later: paying }), { once: true }),
  )
  return Promise.race([paying, isClosed])
}
