import { signInApi } from '@/api/lzApi'
import { hideLoading, showLoading, toast } from '@/platform/feedback'
import { showPopup } from '@/platform/popup'
import { useBusy, useIsHere } from '@/runtime'
import { failureText } from '@/utils/failures'
import { num } from '@/utils/values'
import SignInPopup from './components/SignInPopup.vue'

const SIGNED_IN_ALREADY = 1111

/** Sends the sign-in again if the answer gets lost. This is safe, since members can sign in only once a day. */
const signInSurely = () =>
  signInApi().catch(failure => {
    if (failureText(failure)) throw failure
    return signInApi()
  })

/** Gives the function for the daily sign-in. `signedIn` is called when the member is signed in for today. */
export function useSignIn(signedIn: () => void) {
  const isHere = useIsHere()
  const { run } = useBusy(async () => {
    showLoading('签到中...')
    try {
      const { status, msg, data } = await signInSurely()
      signedIn()
      if (num(status) === SIGNED_IN_ALREADY) return toast(msg || '今日已签到')
      if (!Array.isArray(data) || !data.length || !isHere()) return toast('签到成功')
      hideLoading()
      await showPopup(SignInPopup, close => ({ prizes: data, onDone: close }))
    } catch (error) {
      toast(`签到失败:${failureText(error, '系统错误')}`)
    }
  })
  return run
}
