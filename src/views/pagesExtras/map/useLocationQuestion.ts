import { getLocation } from '@/domain/location'
import { confirm, toast } from '@/platform/feedback'
import { openSettings } from '@/platform/outside'
import { currentPosition, locationAuthorization } from '@/platform/position'
import { onLoad, takePass, usePage } from '@/runtime'

const isThere = (position: Promise<unknown>) =>
  position.then(
    () => true,
    () => false,
  )

/** If the phone denies access to its position, asks the member to allow it. The page doesn't wait for the answer. */
export function useLocationQuestion(): void {
  const { state } = usePage()
  const isAllowed = async () => (await locationAuthorization()) === 'authorized'

  async function locate(): Promise<void> {
    const pass = takePass()
    if ((await isThere(getLocation())) || (await isAllowed()) || !state.visible) return
    const text = '为了更好的服务，请您前往设置打开位置授权'
    if (!(await confirm({ title: '位置授权提示', text, confirmText: '打开设置' }, pass))) return
    try {
      await openSettings()
    } catch {
      return toast('打开设置失败')
    }
    // Some browsers don't say whether it is allowed, so this asks for the position itself.
    const allowed = (await isAllowed()) || (await isThere(currentPosition({ timeout: 5000 })))
    toast(allowed ? '位置授权成功' : '位置授权失败')
    if (allowed) return locate()
  }

  onLoad(locate)
}
