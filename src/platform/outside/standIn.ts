import { backendOrigin } from '@/settings'
import type { Data } from '@/types'
import { delay } from '@/utils/time'
import { covered } from '../foreground'
import { showPopup } from '../popup'

/**
 * What a browser can't open. In its place, this app shows a page of the back ends' host, `/outside/<app>`, in a frame.
 *
 * The page's query holds the request and, under `outside`, an id. The page ends with a message to the parent window:
 * `{ outside: <that id>, outcome: 'success' | 'fail' | 'cancel' }`, and whatever else the other app gives back. This
 * app accepts the message only from that frame and that host.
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
  // As on a phone, the caller gets the answer before the page in view runs its `show` hooks.
  void delay(0).then(() => (covered.value = false))
  return answer ?? { outcome: 'cancel' }
}
