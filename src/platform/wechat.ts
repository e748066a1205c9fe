import { realPayments } from '@/settings'
import type { WechatAddress } from '@/types'
import { openOutsideApp } from './outside'

/**
 * Whether this app can ask WeChat for its user's addresses and phone number. The real WeChat tells them only to mini
 * programs. Without real payments, a page stands in for WeChat and tells them to this app, too.
 */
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

/** Asks WeChat for the user's phone number; gives undefined when the user refuses, or if `knowsWechatUser` is false. */
export async function wechatPhoneNumber(): Promise<WechatPhone | undefined> {
  if (!knowsWechatUser) return undefined
  const { outcome, encryptedData, iv } = await openOutsideApp('wechat', { scope: 'phoneNumber' })
  return outcome === 'success' ? { encryptedData: String(encryptedData), iv: String(iv) } : undefined
}
