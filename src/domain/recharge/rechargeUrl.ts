import { pageUrl } from '@/runtime'
import { edition } from '@/settings'
import type { CardAccount, RechargeTier } from '@/types'

/** The address of the page that recharges an account. `money`: the amount to suggest, which some editions ignore. */
export const rechargeUrl = (accountid: CardAccount['id'], money?: RechargeTier['threshold']): string =>
  edition.rechargesByRealName
    ? pageUrl('pagesPayment/gsrecharge/index', { accountid })
    : pageUrl('pagesPayment/recharge/handle', { accountid, money })
