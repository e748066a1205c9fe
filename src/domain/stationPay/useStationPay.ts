import { ref } from 'vue'
import { channelScanPay } from '@/api/appApi'
import { toast } from '@/platform/feedback'
import { payInBrowser, type PayBrowser } from '@/platform/payBrowser'
import { redirect, useIsHere, useQuery } from '@/runtime'
import { useBusy } from '@/utils/busy'
import { failureText } from '@/utils/failures'
import { num } from '@/utils/values'

const browsers: Partial<Record<string, PayBrowser>> = { 1: 'alipay', 2: 'wechat' }

/** Pays an amount typed by a driver at a station, whose printed code says through whom. */
export function useStationPay({ cancelled, success }: { cancelled: string; success: string }) {
  const { channetOrderNo, payType = '' } = useQuery<'pagesExtras/codepay/index'>()
  const amount = ref('')
  const isHere = useIsHere()

  const { busy, run: pay } = useBusy(async () => {
    if (!num(amount.value)) return toast('请输入消费金额')
    try {
      const { payMsg = {} } = await channelScanPay({ money: amount.value, payType, channetOrderNo })
      if (!isHere()) return
      const browser = browsers[payType]
      const outcome = browser && (await payInBrowser(browser, payMsg))
      if (outcome === 'paid' && isHere()) await redirect(success)
      if (outcome === 'cancelled') toast(cancelled, { duration: 3000 })
      if (outcome === 'failed') toast('未确认支付结果，请先查看是否已扣款', { duration: 6000 })
    } catch (failure) {
      toast(failureText(failure, '支付失败'), { duration: 6000 })
    }
  })

  return { amount, busy, pay }
}
