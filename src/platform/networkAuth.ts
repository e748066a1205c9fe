import { staticBase } from '@/settings'
import { confirm, toast } from './feedback'
import { http, type HttpFailure } from './http'
import { networkType, onNetworkChange } from './network'
import { openSettings } from './outside'
import { device } from './systemInfo'

/*
 * Phones can close the network to a single app. Every request then fails although the phone is online, and only the
 * code of the failure tells this from ordinary trouble. Browsers have no such codes, so only a native shell ever finds
 * the network closed.
 */

const PROBE = { url: `${staticBase}home/qzLogo.png`, method: 'HEAD', timeout: 3000 } as const

const isIos = () => device().platform === 'ios'

const isRefusal = ({ errCode, errMsg }: HttpFailure) =>
  isIos() ? Number(errCode) === -1009 || errMsg.includes('-1009') : [-1, -2].includes(Number(errCode))

/** False when the phone keeps the app from the network; a phone that is merely offline gives true. */
export async function checkNetworkAuthStatus(): Promise<boolean> {
  try {
    if ((await networkType()) !== 'none') return true
  } catch (error) {
    console.error('检测网络状态失败：', error)
    throw error
  }
  return http(PROBE).then(
    () => true,
    failure => !isRefusal(failure),
  )
}

/** Waits until the app may use the network. Gives false when it still may not after `maxWait` milliseconds. */
export function waitForNetworkReady({ maxWait = isIos() ? 8000 : 5000, interval = 500 } = {}): Promise<boolean> {
  const start = Date.now()
  return new Promise(resolve => {
    const settle = (ready: boolean) => {
      clearInterval(timer)
      stopListening()
      resolve(ready)
    }
    const check = async () => {
      try {
        if (await checkNetworkAuthStatus()) return settle(true)
      } catch (error) {
        console.warn('[NetworkAuth] 检测异常，继续等待:', error)
      }
      if (Date.now() - start >= maxWait) settle(false)
    }
    const timer = setInterval(check, interval)
    const stopListening = onNetworkChange(type => {
      if (type !== 'none') void check()
    })
    void check()
  })
}

/** Tells the member how to let the app reach the network, and leads to the phone's settings. */
export async function guideToNetworkSetting(): Promise<void> {
  const agreed = await confirm({
    title: '网络权限已关闭',
    text: isIos()
      ? '为了正常使用App功能，需要开启网络权限。'
      : '为了正常使用App功能，需要开启移动网络/无线局域网权限。',
    confirmText: '去设置',
    cancelText: '稍后',
    stays: true,
  })
  if (!agreed) return
  try {
    await openSettings()
  } catch (error) {
    console.error(`跳转${isIos() ? 'iOS' : 'Android'}设置失败：`, error)
    const path = isIos()
      ? '请前往设置 > 蜂窝网络 > 您的App > 开启无线局域网/蜂窝网络权限'
      : '请前往设置 > 应用管理 > 您的App > 流量使用情况 > 开启联网权限'
    toast(path, { duration: 6000 })
  }
}

/** Whether the app may use data in the background; every phone that the app runs on allows it. */
export const checkAndroidBackgroundData = async (): Promise<boolean> => true
