import { realPayments } from '@/settings'
import type { WechatAddress } from '@/types'
import { openOutsideApp } from './outside'

/** WeChat tells only mini programs what it knows of its user. The stand-in tells it here. */
export const knowsWechatUser = !realPayments

/** An address that the user keeps in WeChat; nothing when they choose none. */
export async function chooseWechatAddress(): Promise<WechatAddress | undefined> {
  const { outcome, ...address } = await openOutsideApp('wechat', { scope: 'address' })
  return outcome === 'success' ? address : undefined
}
