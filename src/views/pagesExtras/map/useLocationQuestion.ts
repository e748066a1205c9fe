import { getLocation } from '@/domain/location'
import { confirm, toast } from '@/platform/feedback'
import { openSettings } from '@/platform/outside'
import { currentPosition, locationAuthorization } from '@/platform/position'
import { onLoad, takePass, usePage } from '@/runtime'

/** If the phone denies access to its position, asks the member to allow it. The page doesn't wait for the answer. */
export function useLocationQuestion(): void {
  const { state } = usePage()
  const isAllowed = async () => (await locationAuthorization()) === 'authorized'

  async function locate(): Promise<void> {
    const pass = takePass()
    const isFound = await getLocation().then(
      () => true,
      () => false,
    )
    if (isFound || (await isAllowed()) || !state.visible) return
    const text = '为了更好的服务，请您前往设置打开位置授权'
    if (!(await confirm({ title: '位置授权提示', text, confirmText: '打开设置' }, pass))) return
    try {
      await openSettings()
    } catch {
      return toast('打开设置失败')
    }
    // Some browsers only show by a look-up whether it is allowed.
    if (!(await isAllowed())) await currentPosition({ timeout: 5000 }).catch(() => {})
    const allowed = await isAllowed()
    toast(allowed ? '位置授权成功' : '位置授权失败')
    if (allowed) return locate()
  }

  onLoad(locate)
}
