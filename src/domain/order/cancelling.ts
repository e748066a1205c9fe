import { confirm, toast } from '@/platform/feedback'
import { appEvents } from '@/utils/events'
import { failureText, isLost, NETWORK_GONE } from '@/utils/failures'

/** Cancels an order when the member is sure, and tells what came of it. Lists of orders load anew. */
export const confirmCancel = (
  cancel: () => Promise<unknown>,
  { text = '确定要取消订单吗？', done = '取消订单成功' } = {},
): Promise<boolean> =>
  confirm({
    title: '提示',
    text,
    async work() {
      await cancel().catch(failure => {
        throw { msg: `取消订单失败：${failureText(failure, isLost(failure) ? NETWORK_GONE : '系统错误')}` }
      })
      toast(done, { icon: 'success' })
      appEvents.emit('getOrderList')
    },
  })
