import { unlessLost } from '@/utils/failures'

/**
 * For what is taken at once: asks what it costs by now, and lets a new price wait for another tap. The payment doesn't wait
 * long for the answer.
 */
export async function atAgreedPrice(price: () => unknown, renew: () => Promise<unknown>): Promise<void> {
  const agreed = price()
  await unlessLost(renew()).catch(console.error)
  if (price() !== agreed) throw { msg: '价格已更新，请重新确认' }
}
