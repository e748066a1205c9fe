import { backendOrigin } from '@/settings'
import type { Data } from '@/types'
import { delay } from '@/utils/time'
import { covered } from '../foreground'
import { showPopup } from '../popup'

/**
 * What no browser can open is played by a page of the back ends' host: `/outside/<kind>`, in a frame over the app.
 *
 * Its query tells what the app asked for and holds an id under `outside`. Whoever plays the outside app there ends it
 * with a message to the parent window: `{ outside: <that id>, outcome: 'success' | 'fail' | 'cancel' }` and whatever
 * else the outside app gives back. The app listens to that frame and that host alone.
 */
export type OutsideApp = 'miniProgram' | 'market' | 'navigation' | 'pay' | 'settings' | 'wechat'

export interface OutsideAnswer extends Data {
  outcome: 'success' | 'fail' | 'cancel'
}

export async function openOutsideApp(app: OutsideApp, request: Record<string, string>): Promise<OutsideAnswer> {
  const { default: StandIn } = await import('./StandIn.vue')
  const id = String(Date.now())
  const url = `${backendOrigin}/outside/${app}?${new URLSearchParams({ ...request, outside: id })}`
  covered.value = true
  const answer = await showPopup<OutsideAnswer>(StandIn, onAnswer => ({ id, url, onAnswer }), { stays: true })
  // As on a phone, who opened the outside app knows of it before the pages show again.
  void delay(0).then(() => (covered.value = false))
  return answer ?? { outcome: 'cancel' }
}
