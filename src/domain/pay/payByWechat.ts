import { watch, type Ref } from 'vue'
import { payInWechat } from '@/platform/payment'
import type { PayMsg } from '@/types'
import type { Said } from './payments'

/**
 * Pays in WeChat, and gives WeChat's answer. This is only a hint: the back end decides whether the order is paid.
 * WeChat may never answer. So if the member closes the popup (`show`), resolves with the pending answer as `later`.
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
