import { failureText, lookUp, NETWORK_GONE } from '@/utils/failures'

/** Called before a payment that doesn't show the price again. Rejects if the price has changed or can't be loaded. */
export async function atAgreedPrice(price: () => unknown, renew: () => Promise<unknown>): Promise<void> {
  const agreed = price()
  await lookUp(renew).catch(failure => Promise.reject({ msg: failureText(failure, NETWORK_GONE) }))
  if (price() === undefined) throw { msg: NETWORK_GONE }
  if (price() !== agreed) throw { msg: '价格已更新，请重新确认' }
}
