/*
 * Builds the built-in configuration once, when the module loads, from small helpers that fill in
 * the links, icons and login conditions of its entries. `loadSystemConfig` puts it into the store
 * before the cached and the fetched configuration, through the same function as these. Later
 * configurations replace its settings and pages as a whole, even if they have none, whereas its
 * tabs and colours stay wherever a later one leaves them out.
 */
import { hotline, miniPrograms } from '@/settings'
import type { LinkItem, Sent, SystemConfig, TabBarItem, Theme } from '@/types'

/**
 * One object serves all three platforms. Its keys have to match those that `useTheme` reads, or
 * the CSS variable stays empty. A later configuration overrides colour by colour, and an empty
 * colour there leaves the one from here in place.
 */
const theme: Theme = {
  primarybg: '#F5F5F5',
  primary: '#ff5034',
  primary2: '#FFF2E8',
  success: '#25B15D',
  info: '#3379FC',
  warning: '#FF790D',
  error: '#FF5C3A',
}

/**
 * Only the second tab differs between platforms: `map` is `/pages/map/appMap` for `h5` and
 * `/pages/map/indexMap` for `wechart`. The third tab has an empty name and the same icon in both
 * states, so code that shows tabs can't rely on a name.
 */
const tabs = (map: string): Sent<TabBarItem>[] => [
  { name: '首页', url: '/pages/home/index', activeIcon: 'tabbar/homed.png', inactiveIcon: 'tabbar/home.png' },
  { name: '服务区', url: map, activeIcon: 'tabbar/mapd.png', inactiveIcon: 'tabbar/map.png' },
  { name: '', url: '/pages/membercode/index', activeIcon: 'tabbar/mid.png', inactiveIcon: 'tabbar/mid.png', mode: 3 },
  { name: '购物车', url: '/pages/shoppingcart/index', activeIcon: 'tabbar/gwc.png', inactiveIcon: 'tabbar/gwcd.png' },
  { name: '我的', url: '/pages/mine/index', activeIcon: 'tabbar/med.png', inactiveIcon: 'tabbar/me.png' },
]

/**
 * The number ends up in the query of the order page: `order('待支付', 'dzf', 0)` gives the icon
 * `mine/dzf.png` and the address `/pagesLz/order/index?type=0`.
 */
const order = (name: string, icon: string, type: number): Sent<LinkItem> => ({
  name,
  icon: `mine/${icon}.png`,
  url: `/pagesLz/order/index?type=${type}`,
})

/**
 * `needs` names a field of the user in the store: `'id'` becomes `authentication:
 * ['vuex_user.id']`. Without it, the spread adds nothing, so the entry has no `authentication` key
 * at all. The picture goes into `img`, unlike in `order`, which fills `icon`.
 */
const service = (name: string, icon: string, url: string, needs?: string): Sent<LinkItem> => ({
  img: `mine/${icon}.png`,
  name,
  type: 1,
  url,
  ...(needs && { authentication: [`vuex_user.${needs}`] }),
})

/**
 * Of `tabbar`, `theme` and `isv`, `applySystemConfig` reads just the `h5` branch. `mallSwitch` may
 * be a text, since `isMallOpen` turns it into a number before comparing.
 */
const config: Sent<SystemConfig> = {
  center: {
    wechatmini_appid: miniPrograms.own,
    wechatmini_isv_appid: '',
    wechatmp_appid: miniPrograms.own,
    wechatmp_isv_appid: '',
    ali_appid: '',
    ali_isv_appid: '',
    toutiao_appid: '',
  },
  config: {
    settings: {
      isSpillOver: true,
      registerForms: {
        privacyAgreementUrl: '',
        userAgreementUrl: '',
        data: [],
        userAgreement: true,
        oilList: [],
        privacyAgreement: true,
        oneLoginBtn: true,
      },
      versionLastTime: '202408121029',
      invoiceMaxMoney: 10000,
      invoiceMinMoney: 0,
      customerPhone: hotline,
      userProfileCustomerPhone: hotline ? [{ label: hotline, value: hotline }] : [],
      isNextChildShop: false,
      mallSwitch: '1',
      addressInformation: true,
      evaluationInput: false,
      singleInvoiceTitle: false,
      isShowCustomer: true,
    },
    pages: {
      centerUser: {
        userInfo: { mode: 'default', show: true, default: { growthValue: true, setting: true } },
        customs: [
          {
            mode: 'default',
            type: 'fastfunction',
            default: {
              title: '我的订单',
              color: '#474A53',
              fontSize: '26rpx',
              list: [
                order('待支付', 'dzf', 0),
                order('待发货', 'dfh', 1),
                order('待收货', 'dsh', 1),
                order('待评价', 'dpj', 3),
                order('退款/售后', 'refund', 6),
              ],
            },
          },
          {
            mode: 'default',
            type: 'servefunction',
            default: {
              funs: {
                title: '我的服务',
                color: '#474A53',
                fontSize: '24rpx',
                list: [
                  service('会员权益', 'memberLevel', '/pagesLz/member/index', 'id'),
                  service('投诉建议', 'complaintsAndSuggestions', '/pagesLz/webview/gestioon', 'id'),
                  service('客服服务', 'customerService', '/pagesLz/customerservice/message', 'id'),
                  service('我的地址', 'address', '/pagesLz/address/index', 'id'),
                  service('精选', 'selected', '/pages/welfare/index'),
                  service('合作商户', 'hzsp', '/pagesMerchant/home/index', 'isStoreUser'),
                  service('道路救援', 'roadRescue', '/pagesLz/webview/clickRescue'),
                  service('门店入驻', 'storeCheckin', '/pagesLz/applysettlement/apply'),
                ],
              },
            },
          },
          { mode: 'default', type: 'car', default: { title: '我的车辆', right: { text: '全部车辆' } } },
        ],
      },
    },
    tabbar: { h5: tabs('/pages/map/appMap'), wechart: tabs('/pages/map/indexMap'), alipay: [] },
    theme: { h5: theme, wechart: theme, alipay: theme },
    paySettings: { apppay_mini_program_version: 'release', confirm_mini_program_version: 'release' },
    isv: { h5: 0, wechart: 0, alipay: 0 },
  },
  versionLastTime: '202602020922',
}

/** What the app starts with until a configuration has come from the back end. */
export const defaultSystemConfig = config as SystemConfig
