import { failureText, lookUp, NETWORK_GONE } from '@/utils/failures'

/**
 * Called before a payment that takes money or points without showing the price once more. Loads the price anew with
 * `renew`. Rejects if it has changed or couldn't be loaded, so that the member can look at it and tap again.
 */
export async function atAgreedPrice(price: () => unknown, renew: () => Promise<unknown>): Promise<void> {
  const agreed = price()
  await lookUp(renew).catch(failure => Promise.reject({ msg: failureText(failure, NETWORK_GONE) }))
  if (price() === undefined) throw { msg: NETWORK_GONE }
  if (price() !== agreed) throw { msg: '价格已更新，请重新确认' }
}
