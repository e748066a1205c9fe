import { ref } from 'vue'
import { channelScanPay } from '@/api/appApi'
import { confirmAnother, paymentMemory } from '@/domain/pay'
import { confirm, toast } from '@/platform/feedback'
import { hasAlipayPay, hasWechatPay, payInAlipay, payInWechat, type PayAppAnswer } from '@/platform/payment'
import { onLoad, redirect, useBusy, useIsHere, useQuery } from '@/runtime'
import type { PayMsg } from '@/types'
import { timeNow } from '@/utils/dates'
import { failureText } from '@/utils/failures'
import { num } from '@/utils/values'

interface PayApp {
  name: string
  isHere: boolean
  pay: (payMsg: PayMsg) => Promise<PayAppAnswer>
}

const apps: Record<string, PayApp> = {
  1: { name: '支付宝', isHere: hasAlipayPay, pay: payInAlipay },
  2: { name: '微信', isHere: hasWechatPay, pay: payInWechat },
}

/** Pays an amount that a driver types at a station. The station's printed code names the pay app. */
export function useStationPay({ cancelled, success }: { cancelled: string; success: string }) {
  const { channetOrderNo, payType = '' } = useQuery<'pagesExtras/codepay/index'>()
  const app = apps[payType]
  const amount = ref('')
  const isHere = useIsHere()

  // Drivers can pay here without a login, and no back end tells how a payment has ended. Only the driver can find out.
  const payments = paymentMemory<{ amount: string; time: string }>('stationCode', channetOrderNo)
  const forgetAll = () => payments.forget(...payments.all().map(({ id }) => id))

  /** Warns of earlier payments that may have succeeded: a phone may close the app while WeChat or Alipay is open. */
  onLoad(async () => {
    for (const { id, time, amount } of payments.all()) {
      const text = `${time}的一笔付款（${amount}元）可能已经成功，请先查看是否已扣款，以免重复支付`
      if (!(await confirm({ title: '提示', text, confirmText: '我已知晓', showCancel: false }))) return
      payments.forget(id)
    }
  })

  const { busy, run: pay } = useBusy(async pass => {
    if (!num(amount.value)) return toast('请输入消费金额')
    if (payments.all().length && !(await confirmAnother('上一笔付款', '再次付款将另行扣款', pass))) return
    try {
      const { payMsg = {} } = await channelScanPay({ money: amount.value, payType, channetOrderNo })
      if (!app || !pass()) return
      const current = payments.keep({ amount: amount.value, time: timeNow().format('M月D日 HH:mm') })
      const outcome = await app.pay(payMsg).catch(failure => {
        payments.forget(current)
        throw failure
      })
      if (outcome === 'paid') forgetAll()
      if (outcome === 'paid' && isHere()) await redirect(success)
      if (outcome === 'cancelled') {
        payments.forget(current)
        toast(cancelled, { duration: 3000 })
      }
      if (outcome === 'failed') toast('未确认支付结果，请先查看是否已扣款', { duration: 6000 })
    } catch (failure) {
      toast(failureText(failure, '支付失败'), { duration: 6000 })
    }
  })

  return {
    /** Why this browser can't pay; empty if it can. */
    obstacle: app?.isHere === false ? `请使用${app.name}扫码支付` : '',
    amount,
    busy,
    pay,
  }
}
