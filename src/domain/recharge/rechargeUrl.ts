import { pageUrl } from '@/runtime'
import { edition } from '@/settings'
import type { CardAccount, RechargeTier } from '@/types'

/** Where an account is recharged, with an amount to begin with where the member is free to choose one. */
export const rechargeUrl = (accountid: CardAccount['id'], money?: RechargeTier['threshold']): string =>
  edition.rechargesByRealName
    ? pageUrl('pagesPayment/gsrecharge/index', { accountid })
    : pageUrl('pagesPayment/recharge/handle', { accountid, money })
