import { log4js } from '@/platform/log4js'
import { appTomini } from '@/platform/outside'
import { openPayAddress, startPay } from '@/platform/payment'
import { miniPrograms } from '@/settings'
import { failureText } from '@/utils/failures'
import type { Readable } from '@/utils/values'

/** The page of the app's own mini program that takes WeChat payments. Its query isn't encoded. */
export interface PayPage {
  path: string
  query: Record<string, Readable>
  version?: string
}

export interface PayAppFailure {
  msg: string
  /** Money may have been taken, whatever `msg` says: the member was in the pay app, or paid without one. */
  mayHavePaid?: boolean
  /** The pay app says that it has taken no money. */
  isUnpaid?: boolean
  isMissing?: boolean
}

interface Visit {
  /** From the back end: the address that opens Alipay, or the transaction number for UnionPay's wallet. */
  key: string
  miniProgram: () => PayPage
  /**
   * Called before the pay app opens, to note in the list of unfinished payments (`memory.ts`) that money may be taken
   * from now on. Gives false when the member has left the page.
   */
  take: (progress: { away: boolean } | { limit: number }) => boolean
}

/** How many times the app may ask the back end again after the member or the pay app has said that an order is paid. */
export const QUERIES = 3

const walletEnds: Record<number, PayAppFailure> = {
  '-3': { msg: '请安装云闪付APP后再进行支付！', isMissing: true },
  '-2': { msg: '用户取消支付', mayHavePaid: true, isUnpaid: true },
  '-1': { msg: '支付失败', mayHavePaid: true, isUnpaid: true },
}

/** For each channel, opens the pay app. Only UnionPay's wallet then tells whether the member has paid. */
export const payApps: Record<string, (visit: Visit) => Promise<boolean | void>> = {
  async 微信({ miniProgram, take }) {
    const { path, query, version } = miniProgram()
    const text = `即将打开【${miniPrograms.ownName}】小程序进行支付`
    const pairs = Object.entries(query).map(([name, value]) => `${name}=${value ?? ''}`)
    await appTomini({
      appid: miniPrograms.own,
      text,
      path,
      query: pairs.join('&'),
      version: version || 'release',
      mayOpen: () => take({ away: true }),
    }).catch(failure => {
      throw { msg: failureText(failure, '打开小程序失败') }
    })
  },

  async 支付宝({ key, take }) {
    take({ away: true })
    await openPayAddress(key).catch(() => {
      throw { msg: '无法打开支付宝' }
    })
  },

  async 云闪付({ key, take }) {
    take({ limit: QUERIES })
    const code = await startPay(key).catch(error => {
      log4js.error('调用云闪付支付错误', error)
      throw error
    })
    if (walletEnds[code]) throw walletEnds[code]
    return code === 0 || code === 1
  },
}
