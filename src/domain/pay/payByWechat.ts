import { watch, type Ref } from 'vue'
import { payInWechat } from '@/platform/payment'
import type { PayMsg } from '@/types'
import type { Said } from './payments'

/**
 * Pays in WeChat with the parameters that the back end has given. What WeChat says is a hint; the order decides. WeChat
 * may never say anything. So if the member closes the popup that pays (`show`), they don't wait for it: WeChat's word
 * is then given as `later`.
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
