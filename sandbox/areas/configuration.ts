import { getNewestVersionApi, getSystemConfigApi } from '@/api/lzApi'
import { defaultSystemConfig } from '@/domain/configuration/defaultSystemConfig'
import { pageUrl } from '@/runtime/url'
import { appVersion } from '@/settings'
import type { CenterUserBlock, LinkItem, Sent, SystemConfig } from '@/types'
import { action } from '../control'
import { on, onPath, state } from '../kit'

const defaults = defaultSystemConfig as Sent<SystemConfig>

/** The pages to which nothing else in the app leads. */
const ways: Sent<LinkItem>[] = [
  { name: '驿站美食', img: 'store/n_zc.png', url: pageUrl('pagesShop/servicearea/stationFood') },
  { name: '品牌专区', img: 'store/n_jx.png', url: pageUrl('pagesShop/servicearea/stationBrand') },
  { name: '特色美食', img: 'store/n_xc.png', url: pageUrl('pagesShop/servicearea/haveAMeal') },
  { name: '周边商户', img: 'mine/hzsp.png', url: pageUrl('pagesExtras/periphery/index') },
  { name: '优惠券包', img: 'mine/coupon.png', url: pageUrl('pagesMember/payCoupon/CardHolder') },
  { name: '领取记录', img: 'mine/record.png', url: pageUrl('pagesExtras/welfare/record') },
  { name: '超级会员', img: 'mine/gradePaid.png', url: pageUrl('pagesMember/paidment/index') },
  { name: '福利中心', img: 'member/gift.png', url: pageUrl('pages/welfare/index') },
  { name: '等级权益', img: 'mine/grade3.png', url: pageUrl('pagesLz/member/index') },
  { name: '站点订单', img: 'mine/selected.png', url: pageUrl('pagesPayment/order/index') },
  { name: '储值账户', img: 'mine/gradeStored.png', url: pageUrl('pagesPayment/recharge/index') },
  {
    name: '钱包记录',
    img: 'mine/record.png',
    url: pageUrl('pagesLz/consumeRecord/index'),
    authentication: ['vuex_user.isInsideUser'],
  },
  { name: '发票中心', img: 'mine/invoice.png', url: pageUrl('pagesInvoice/index') },
  { name: '失物招领', img: 'mine/lostFound.png', url: pageUrl('pagesLz/lostandfound/detail') },
  { name: '客服中心', img: 'mine/lineCustomerService.png', url: pageUrl('pagesLz/customerservice/index') },
  { name: '完善有礼', img: 'member/gift.png', url: pageUrl('pagesMember/information/index') },
  { name: '设置管理', img: 'mine/grade4.png', url: pageUrl('pagesLz/setting/index') },
  { name: '更换手机号', img: 'mine/phone.png', url: pageUrl('pagesMember/info/bindphone') },
  { name: '换绑手机号', img: 'mine/toggle.png', url: pageUrl('pagesMember/change/index', { ident: 'demo' }) },
  { name: '微信授权', img: 'pay/wechat.png', url: pageUrl('pagesMember/change/infoErr', { ident: 'demo' }) },
  { name: '账户状态', img: 'mine/gradeInside.png', url: pageUrl('pagesMember/abnormal/index', { type: 1 }) },
  { name: '客户中心', img: 'cust-ico.png', url: pageUrl('pagesMember/customer/index') },
  { name: '入驻申请', img: 'mine/storeCheckin.png', url: pageUrl('pagesLz/applysettlement/index') },
  { name: '消费领券', img: 'mine/coupon.png', url: pageUrl('pagesLz/interaction/index') },
  { name: '我的卡券', img: 'mine/coupon.png', url: pageUrl('pagesMember/coupon/index') },
  { name: '我的礼品', img: 'member/gift.png', url: pageUrl('pagesMember/gift/index') },
  { name: '自助核券', img: 'mine/coupon.png', url: pageUrl('pagesMember/writeoff/index') },
  { name: '消息中心', img: 'mine/messageIcon.png', url: pageUrl('pagesMall/view/chat/list') },
  { name: '积分商城', img: 'member/integral.png', url: pageUrl('pagesMember/pointsmall/index') },
  { name: '积分好物', img: 'mine/selected.png', url: pageUrl('pagesShop/home/index') },
  { name: '好物会员', img: 'mine/gradeInside.png', url: pageUrl('pagesShop/user/index') },
  { name: '自提订单', img: 'mine/record.png', url: pageUrl('pagesShop/order/list', { orderType: 1 }) },
  { name: '商城售后', img: 'mine/record.png', url: pageUrl('pagesMall/view/refund/returnAndRefundList') },
  { name: '天天有礼', img: 'member/calendar.png', url: pageUrl('pagesMember/sign/index') },
  { name: '分享有礼', img: 'member/invitation/share.png', url: pageUrl('pagesMember/invite/index') },
  { name: '邀请好友', img: 'couponcard/yaoqing.png', url: pageUrl('pagesLz/share/index') },
  { name: '好友拼团', img: 'couponcard/shouyi.png', url: pageUrl('pagesActivities/groupBooking/openList') },
  { name: '好友砍价', img: 'couponcard/oil.png', url: pageUrl('pagesActivities/cutPrice/list') },
  { name: '推广中心', img: 'couponcard/tuiguang.png', url: pageUrl('pagesMember/distribution/index') },
]

/** The app adds these to every block of services that doesn't have them; here nobody gets to see them. */
const elsewhere = ['提货券', '签到'].map(name => ({ name, authentication: ['nobody'] }))

const { centerUser = {} } = defaults.config?.pages ?? {}
const blocks = (centerUser.customs ?? []).flatMap((block): Sent<CenterUserBlock>[] =>
  block.type === 'servefunction'
    ? [block, { ...block, default: { funs: { title: '更多服务', list: [...ways, ...elsewhere] } } }]
    : [block],
)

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

action('Configuration', 'closeMall', 'Close the mall', () => {
  Object.assign(systemConfig.config.settings, { mallSwitch: '0' })
})

const installed = Number(appVersion.replaceAll('.', ''))

const version = state(() => ({
  model: 2,
  versionCode: installed,
  versionNumber: appVersion,
  content: '1. 服务区详情可查看实时充电桩\n2. 路线规划更快，沿途服务区一目了然\n3. 修复已知问题',
  url: '/outside/market',
}))

const offer = (model: 1 | 2) => (changes: object) =>
  void Object.assign(version, {
    model,
    versionCode: installed + 1,
    versionNumber: appVersion.replace(/\d+$/, last => `${Number(last) + 1}`),
    ...changes,
  })

action('Configuration', 'offerVersion', 'Offer a newer version', offer(2))
action('Configuration', 'forceVersion', 'Force a newer version', offer(1))

on(getSystemConfigApi, () => systemConfig)

on(getNewestVersionApi, ({ origin }) => ({ ...version, url: origin + version.url }))

onPath('/config/config.json', () => ({ name: '途憩', version: appVersion }))
