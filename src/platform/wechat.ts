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

/** A phone number as WeChat hands it over: only the back ends can read it. */
export interface WechatPhone {
  encryptedData: string
  iv: string
}

/** The phone number of the user; nothing when they keep it to themselves, or nobody can be asked. */
export async function wechatPhoneNumber(): Promise<WechatPhone | undefined> {
  if (!knowsWechatUser) return undefined
  const { outcome, encryptedData, iv } = await openOutsideApp('wechat', { scope: 'phoneNumber' })
  return outcome === 'success' ? { encryptedData: String(encryptedData), iv: String(iv) } : undefined
}
