import { failureText, lookUp, NETWORK_GONE } from '@/utils/failures'

/** For what is taken at once: asks what it costs by now. A new price, or none, lets the payment wait for another tap. */
export async function atAgreedPrice(price: () => unknown, renew: () => Promise<unknown>): Promise<void> {
  const agreed = price()
  await lookUp(renew).catch(failure => Promise.reject({ msg: failureText(failure, NETWORK_GONE) }))
  if (price() === undefined) throw { msg: NETWORK_GONE }
  if (price() !== agreed) throw { msg: '价格已更新，请重新确认' }
}
