import { realPayments } from '@/settings'
import type { WechatAddress } from '@/types'
import { openOutsideApp } from './outside'

/** True when a stand-in plays WeChat. The real one tells only mini programs its user's addresses and phone number. */
export const knowsWechatUser = !realPayments

/** Lets the user choose one of the addresses that they keep in WeChat; gives undefined when they choose none. */
export async function chooseWechatAddress(): Promise<WechatAddress | undefined> {
  const { outcome, ...address } = await openOutsideApp('wechat', { scope: 'address' })
  return outcome === 'success' ? address : undefined
}

/** A phone number as WeChat hands it over: encrypted, so that only the back ends can read it. */
export interface WechatPhone {
  encryptedData: string
  iv: string
}

/** Asks WeChat for the user's phone number; gives undefined when the user refuses, and always with the real one. */
export async function wechatPhoneNumber(): Promise<WechatPhone | undefined> {
  if (!knowsWechatUser) return undefined
  const { outcome, encryptedData, iv } = await openOutsideApp('wechat', { scope: 'phoneNumber' })
  return outcome === 'success' ? { encryptedData: String(encryptedData), iv: String(iv) } : undefined
}
