import { signInApi } from '@/api/lzApi'
import { hideLoading, showLoading, toast } from '@/platform/feedback'
import { showPopup } from '@/platform/popup'
import { useIsHere } from '@/runtime'
import { useBusy } from '@/utils/busy'
import { failureText } from '@/utils/failures'
import { num } from '@/utils/values'
import SignInPopup from './components/SignInPopup.vue'

const SIGNED_IN_ALREADY = 1111

/** Gives the daily sign-in; `signedIn` hears of each that counts. */
export function useSignIn(signedIn: () => void) {
  const isHere = useIsHere()
  const { run } = useBusy(async () => {
    showLoading('签到中...')
    try {
      const { status, msg, data } = await signInApi()
      if (num(status) === SIGNED_IN_ALREADY) return toast(msg || '今日已签到')
      signedIn()
      if (!Array.isArray(data) || !data.length || !isHere()) return toast('签到成功')
      hideLoading()
      await showPopup(SignInPopup, close => ({ prizes: data, onDone: close }))
    } catch (error) {
      toast(`签到失败:${failureText(error, '系统错误')}`)
    }
  })
  return run
}
