import { ref } from 'vue'
import { channelScanPay } from '@/api/appApi'
import { toast } from '@/platform/feedback'
import { hasAlipayPay, hasWechatPay, payInAlipay, payInWechat, type Payment } from '@/platform/payment'
import { redirect, useIsHere, useQuery } from '@/runtime'
import type { PayMsg } from '@/types'
import { useBusy } from '@/utils/busy'
import { failureText } from '@/utils/failures'
import { num } from '@/utils/values'

interface PayApp {
  name: string
  isHere: boolean
  pay: (payMsg: PayMsg) => Promise<Payment>
}

const apps: Partial<Record<string, PayApp>> = {
  1: { name: '支付宝', isHere: hasAlipayPay, pay: payInAlipay },
  2: { name: '微信', isHere: hasWechatPay, pay: payInWechat },
}

/** Pays an amount typed by a driver at a station, whose printed code says through whom. */
export function useStationPay({ cancelled, success }: { cancelled: string; success: string }) {
  const { channetOrderNo, payType = '' } = useQuery<'pagesExtras/codepay/index'>()
  const app = apps[payType]
  const amount = ref('')
  const isHere = useIsHere()

  const { busy, run: pay } = useBusy(async () => {
    if (!num(amount.value)) return toast('请输入消费金额')
    try {
      const { payMsg = {} } = await channelScanPay({ money: amount.value, payType, channetOrderNo })
      if (!isHere()) return
      const outcome = await app?.pay(payMsg)
      if (outcome === 'paid' && isHere()) await redirect(success)
      if (outcome === 'cancelled') toast(cancelled, { duration: 3000 })
      if (outcome === 'failed') toast('未确认支付结果，请先查看是否已扣款', { duration: 6000 })
    } catch (failure) {
      toast(failureText(failure, '支付失败'), { duration: 6000 })
    }
  })

  return {
    /** Why nothing can be paid here. */
    obstacle: app?.isHere === false ? `请使用${app.name}扫码支付` : '',
    amount,
    busy,
    pay,
  }
}
