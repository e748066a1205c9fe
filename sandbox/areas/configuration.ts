/*
 * Serves the app's system configuration and the news of its newest version. The configuration
 * starts from the app's own defaults, changed in a few settings and with an extra block of
 * services on the member's page, which opens pages that are otherwise hard to reach. Both answers
 * come from shared state that the actions of the control page change in place, so a request made
 * after an action gets the new values.
 */
import { getNewestVersionApi, getSystemConfigApi } from '@/api/lzApi'
import { defaultSystemConfig } from '@/domain/configuration/defaultSystemConfig'
import { pageUrl } from '@/runtime/url'
import { appVersion } from '@/settings'
import type { CenterUserBlock, LinkItem, Sent, SystemConfig } from '@/types'
import { action } from '../control'
import { on, onPath, state } from '../kit'
import { tileName } from '../pictures/icons'

const defaults = defaultSystemConfig as Sent<SystemConfig>

/** The pages to which nothing else in the app leads. */
const ways: Sent<LinkItem>[] = [
  { name: '驿站美食', img: tileName('bowl', 'amber'), url: pageUrl('pagesShop/servicearea/stationFood') },
  { name: '品牌专区', img: tileName('star', 'orange'), url: pageUrl('pagesShop/servicearea/stationBrand') },
  { name: '特色美食', img: tileName('meal', 'pink'), url: pageUrl('pagesShop/servicearea/haveAMeal') },
  { name: '周边商户', img: tileName('pin', 'teal'), url: pageUrl('pagesExtras/periphery/index') },
  { name: '优惠券包', img: tileName('ticket', 'pink'), url: pageUrl('pagesMember/payCoupon/CardHolder') },
  { name: '领取记录', img: tileName('clock', 'teal'), url: pageUrl('pagesExtras/welfare/record') },
  { name: '超级会员', img: tileName('sparkle', 'violet'), url: pageUrl('pagesMember/paidment/index') },
  { name: '福利中心', img: tileName('gift', 'pink'), url: pageUrl('pages/welfare/index') },
  { name: '等级权益', img: 'mine/grade3.png', url: pageUrl('pagesLz/member/index') },
  { name: '站点订单', img: tileName('fuel', 'blue'), url: pageUrl('pagesPayment/order/index') },
  { name: '储值账户', img: tileName('wallet', 'green'), url: pageUrl('pagesPayment/recharge/index') },
  {
    name: '钱包记录',
    img: tileName('card', 'blue'),
    url: pageUrl('pagesLz/consumeRecord/index'),
    authentication: ['vuex_user.isInsideUser'],
  },
  { name: '发票中心', img: tileName('list', 'blue'), url: pageUrl('pagesInvoice/index') },
  { name: '失物招领', img: tileName('search', 'violet'), url: pageUrl('pagesLz/lostandfound/detail') },
  { name: '客服中心', img: tileName('headset', 'orange'), url: pageUrl('pagesLz/customerservice/index') },
  { name: '完善有礼', img: tileName('edit', 'pink'), url: pageUrl('pagesMember/information/index') },
  { name: '设置管理', img: tileName('gear', 'grey'), url: pageUrl('pagesLz/setting/index') },
  { name: '更换手机号', img: tileName('phone', 'blue'), url: pageUrl('pagesMember/info/bindphone') },
  { name: '客户中心', img: tileName('user', 'green'), url: pageUrl('pagesMember/customer/index') },
  { name: '消费领券', img: tileName('ticket', 'orange'), url: pageUrl('pagesLz/interaction/index') },
  { name: '我的卡券', img: tileName('card', 'pink'), url: pageUrl('pagesMember/coupon/index') },
  { name: '我的礼品', img: tileName('box', 'violet'), url: pageUrl('pagesMember/gift/index') },
  { name: '自助核券', img: tileName('code', 'pink'), url: pageUrl('pagesMember/writeoff/index') },
  { name: '消息中心', img: tileName('bell', 'blue'), url: pageUrl('pagesMall/view/chat/list') },
  { name: '积分商城', img: tileName('coin', 'amber'), url: pageUrl('pagesMember/pointsmall/index') },
  { name: '积分好物', img: tileName('bag', 'orange'), url: pageUrl('pagesShop/home/index') },
  { name: '好物会员', img: tileName('heart', 'pink'), url: pageUrl('pagesShop/user/index') },
  { name: '自提订单', img: tileName('hands', 'teal'), url: pageUrl('pagesShop/order/list', { orderType: 1 }) },
  { name: '商城售后', img: tileName('refund', 'teal'), url: pageUrl('pagesMall/view/refund/returnAndRefundList') },
  { name: '天天有礼', img: tileName('calendar', 'green'), url: pageUrl('pagesMember/sign/index') },
  { name: '分享有礼', img: tileName('share', 'orange'), url: pageUrl('pagesMember/invite/index') },
  { name: '邀请好友', img: tileName('family', 'amber'), url: pageUrl('pagesLz/share/index') },
  { name: '好友拼团', img: tileName('friends', 'pink'), url: pageUrl('pagesActivities/groupBooking/openList') },
  { name: '好友砍价', img: tileName('scissors', 'teal'), url: pageUrl('pagesActivities/cutPrice/list') },
  { name: '推广中心', img: tileName('megaphone', 'violet'), url: pageUrl('pagesMember/distribution/index') },
]

/**
 * The app adds these two entries to each block of services that lacks them. This block has them, but shows them to
 * nobody, so that they don't appear twice on the page.
 */
const elsewhere = ['提货券', '签到'].map(name => ({ name, authentication: ['nobody'] }))

/**
 * The fallbacks let defaults without pages or blocks through: the member's page then simply has no
 * blocks.
 */
const { centerUser = {} } = defaults.config?.pages ?? {}
/**
 * Each block of services is followed by a copy of itself whose `default` is replaced as a whole,
 * so that the copy keeps the type and other fields but lists `ways` instead. Other blocks pass
 * unchanged and in their order.
 */
const blocks = (centerUser.customs ?? []).flatMap((block): Sent<CenterUserBlock>[] =>
  block.type === 'servefunction'
    ? [block, { ...block, default: { funs: { title: '更多服务', list: [...ways, ...elsewhere] } } }]
    : [block],
)

/**
 * Each level that gets changes is spread into a new object. Without that, closing the mall would
 * write into the imported defaults, and a fresh state built from them would start with the mall
 * closed. `pages` is not merged: just `centerUser` remains of it.
 */
export const systemConfig = state(() => ({
  ...defaults,
  config: {
    ...defaults.config,
    settings: {
      ...defaults.config?.settings,
      virtualName: '积分',
      customerServiceHours: ['08:00-22:00'],
      chargeMembership: true,
      isHistoryOrder: true,
    },
    pages: { centerUser: { ...centerUser, customs: blocks } },
  },
}))

// Writes into the settings object that `getSystemConfigApi` answers with, so no further step is
// needed to publish the change.
action('Configuration', 'closeMall', 'Close the mall', () => {
  Object.assign(systemConfig.config.settings, { mallSwitch: '0' })
})

/**
 * The version without its dots, read as one number: 1.2.3 would become 123.
 */
const installed = Number(appVersion.replaceAll('.', ''))

/**
 * Starts out equal to the installed version. Nothing newer is announced until one of the two
 * actions below raises `versionCode`.
 */
const version = state(() => ({
  model: 2,
  versionCode: installed,
  versionNumber: appVersion,
  content: '1. 服务区详情可查看实时充电桩\n2. 路线规划更快，沿途服务区一目了然\n3. 修复已知问题',
  url: '/outside/market',
}))

/**
 * Called in two steps: `model` is fixed when the action is registered, and `changes` arrive when
 * it runs. They are spread last, so they can replace the computed values. The new version is
 * counted from the installed one and not from the last offer, so repeating the action doesn't
 * climb further. For an installed 1.2.9 it would offer code 130 and number 1.2.10, as just the
 * last group of digits is raised.
 */
const offer = (model: 1 | 2) => (changes: object) => {
  Object.assign(version, {
    model,
    versionCode: installed + 1,
    versionNumber: appVersion.replace(/\d+$/, last => `${Number(last) + 1}`),
    ...changes,
  })
  return 'Phones hear of it when the app starts; a browser on a computer always has the newest one.'
}

action('Configuration', 'offerVersion', 'Offer phones a newer version', offer(2))
action('Configuration', 'forceVersion', 'Force a newer version on phones', offer(1))

on(getSystemConfigApi, () => systemConfig)

// The stored `url` is a path, which gets the origin of the request in front. The answer is a new
// object, so the state keeps the bare path and works for requests from different origins.
on(getNewestVersionApi, ({ origin }) => ({ ...version, url: origin + version.url }))

onPath('/config/config.json', () => ({ name: '途憩', version: appVersion }))
