import { isMallOpen } from '@/domain/configuration'
import { pageUrl } from '@/runtime'
import type { Data, LinkItem } from '@/types'
import { listOf, textOf } from '@/utils/values'

const hidden = ['门店入驻', '会员权益', '投诉建议']

export const isSignIn = ({ name = '' }: LinkItem): boolean => ['签到', '每日签到'].includes(name)

/** The road rescue opens without a login, even if its `type` asks for one: somebody who has broken down needs help. */
export const isRescue = ({ url }: LinkItem): boolean => url === pageUrl('pagesLz/webview/clickRescue')

const isVoucher = ({ name }: LinkItem) => name === '提货券'

const voucher: LinkItem = { name: '提货券', img: 'home/homeNavImag11.png', authentication: ['vuex_user.id'] }
const signIn: LinkItem = { name: '签到', img: 'home/homeNavImag14.png' }

const read = (state: object, path: string) =>
  path.split('.').reduce<unknown>((value, key) => (value as Data | undefined)?.[key], state)

/** Gives the services to show. One shows only if `state` has a value at each path that its `authentication` names. */
export function serviceItems(configured: LinkItem[], state: object): LinkItem[] {
  return [
    ...configured,
    ...(configured.some(isVoucher) ? [] : [voucher]),
    ...(configured.some(isSignIn) ? [] : [signIn]),
  ]
    .filter(
      ({ name = '', authentication }) =>
        !hidden.includes(name) && listOf(authentication).every(path => read(state, path)),
    )
    .map(item => (isVoucher(item) ? { ...item, url: pageUrl('pagesLz/giftCard/index', { tab: 1 }) } : item))
}

/** The shortcuts to orders, by their names. Each opens the mall orders in this state, and 0 opens all. */
const mallStates: Record<string, number> = { 待支付: 1, 待发货: 2, 待收货: 3, 待评价: 5, '退款/售后': 0 }

/** If the operator has opened the mall, the shortcuts to orders open the orders of the mall. */
export function orderEntry(item: LinkItem): LinkItem {
  const state = mallStates[item.name ?? '']
  if (!isMallOpen() || state === undefined || !textOf(item.url).startsWith(pageUrl('pagesLz/order/index'))) return item
  return { url: pageUrl('pagesLz/order/index', { orderType: 3, state: state || undefined }) }
}
