import { failureText, lookUp, NETWORK_GONE } from '@/utils/failures'

/**
 * Called before a payment that doesn't show its price once more, such as with points: loads the price anew with
 * `renew`. Rejects when it has changed or didn't come, so that the member can look at it and tap again.
 */
export async function atAgreedPrice(price: () => unknown, renew: () => Promise<unknown>): Promise<void> {
  const agreed = price()
  await lookUp(renew).catch(failure => Promise.reject({ msg: failureText(failure, NETWORK_GONE) }))
  if (price() === undefined) throw { msg: NETWORK_GONE }
  if (price() !== agreed) throw { msg: '价格已更新，请重新确认' }
}
