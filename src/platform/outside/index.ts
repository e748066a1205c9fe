import { realPayments, schemeLinkUrl } from '@/settings'
import type { MiniProgram } from '@/types'
import { isRecord } from '@/utils/values'
import { confirm } from '../feedback'
import { http } from '../http'
import { opensMiniPrograms } from '../payBrowser'
import { openOutsideApp, type OutsideApp } from './standIn'

export { openOutsideApp, type OutsideAnswer } from './standIn'

/** The apps that addresses may lead to, by scheme. */
const apps: Record<string, OutsideApp> = {
  'appmarket:': 'market',
  'mimarket:': 'market',
  'oppomarket:': 'market',
  'vivomarket:': 'market',
  'androidamap:': 'navigation',
  'iosamap:': 'navigation',
  'baidumap:': 'navigation',
  'weixin:': 'miniProgram',
  'alipays:': 'pay',
  'alipay:': 'pay',
  'app-settings:': 'settings',
}

const payApps = ['weixin:', 'alipays:', 'alipay:']

async function openApp(app: OutsideApp, request: Record<string, string>): Promise<void> {
  const { outcome } = await openOutsideApp(app, request)
  if (outcome === 'fail') throw new Error(`${app}: fail`)
}

function openWindow(url: string): boolean {
  const opened = window.open(url, '_blank')
  if (opened) opened.opener = null
  return !!opened
}

/** Opens a web page in a new window. Browsers allow this only right after a tap; later, the member must tap again. */
async function openPage(url: string): Promise<void> {
  if (openWindow(url)) return
  const agreed = await confirm({ text: '即将在浏览器中打开外部网页', confirmText: '打开' })
  if (!agreed) throw new Error('openPage: fail')
  // Inside some other apps, there are no new windows.
  if (!openWindow(url)) location.assign(url)
}

/** Leaves an address to the phone, which never says whether an app has opened it. */
function leaveToPhone(url: string): void {
  const link = Object.assign(document.createElement('a'), { href: url })
  document.body.append(link)
  link.click()
  link.remove()
}

/** Opens an address outside the app; rejects when its scheme is unknown or nothing on the phone opens it. */
export async function openOutside(url: string): Promise<void> {
  const { protocol } = new URL(url)
  if (protocol === 'https:' || protocol === 'http:') return openPage(url)
  if (protocol === 'tel:' || (realPayments && payApps.includes(protocol))) return leaveToPhone(url)
  const app = apps[protocol]
  if (!app) throw new Error(`openOutside: ${protocol}`)
  return openApp(app, { url })
}

export async function openMiniProgram({ appId, path = '', extraData = {} }: MiniProgram): Promise<void> {
  if (!appId) throw new Error('miniProgram: no id')
  await openApp('miniProgram', { appId, path, extraData: JSON.stringify(extraData) })
}

interface MiniProgramPage {
  appid: string
  /** The question to the member before the mini program opens. */
  text?: string
  path?: string
  query?: string
  version?: string
  /** Called just before the mini program opens. If it gives false, such as when the member has left, nothing opens. */
  mayOpen?: () => boolean
}

/**
 * Opens a mini program by a link from the link service, for mini programs that this app may not open directly.
 * Rejects without a reason when the member declines or has left meanwhile.
 */
export async function appTomini({ text, mayOpen = () => true, ...page }: MiniProgramPage): Promise<void> {
  if (!opensMiniPrograms) throw { msg: '请在手机浏览器中打开' }
  if (!(await confirm({ title: '提示', text: text || '是否打开微信？' }))) return Promise.reject()
  const { statusCode, data } = await http({ url: schemeLinkUrl, method: 'POST', data: page })
  const { openlink, errmsg } = isRecord(data) ? data : {}
  if (statusCode !== 200 || !openlink) throw { msg: errmsg && `打开小程序失败：${errmsg}` }
  if (!mayOpen()) return Promise.reject()
  return openOutside(String(openlink))
}

/** Opens the phone's settings for this app. */
export const openSettings = (): Promise<void> => openOutside('app-settings:')
