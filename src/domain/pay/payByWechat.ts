import { payInWechat, type Payment } from '@/platform/payment'
import type { PayMsg } from '@/types'

interface Attempt {
  /** `unknown`: nobody could be asked. */
  outcome: Payment | 'unknown'
  /** No money can come of it any more: it never began, or was cancelled and has left its order unpaid. */
  isOver: boolean
}

/** Pays with the parameters of an answer. What WeChat says is a hint; the order decides. */
export async function payByWechat(
  payMsg: PayMsg,
  isPaid: () => Promise<boolean | undefined>,
  cancelled: () => void,
): Promise<Attempt> {
  const said = await payInWechat(payMsg).catch(console.error)
  if (!said) return { outcome: 'failed', isOver: true }
  if (said === 'cancelled') cancelled()
  const found = said === 'paid' || (await isPaid().catch(console.error))
  if (found) return { outcome: 'paid', isOver: false }
  return found === false ? { outcome: said, isOver: said === 'cancelled' } : { outcome: 'unknown', isOver: false }
}
