/*
 * Builds the tables that say which outside companies receive information and why. Every entry
 * pairs rows of label and text with a policy address from the settings. The kits share one set of
 * labels, while `shared` writes out its own rows because its labels differ.
 */
import { appName, defaultPlace, policyUrls } from '@/settings'

export interface Entry {
  rows: string[][]
  /** The address of the privacy policy of the company that the rows name. */
  policy: string
}

const labels = ['第三方 SDK 名称', '第三方公司名称', '使用目的', '使用场景', '调用权限说明', '个人信息收集类型及方式']

/**
 * Texts meet their labels by position alone, so pass six, in the order of `labels`. The types
 * don't check the count.
 */
const kit = (policy: string, ...texts: string[]): Entry => ({
  policy,
  rows: labels.map((label, index) => [label, texts[index]!]),
})

const mapKit = (name: string) =>
  kit(
    policyUrls.map,
    name,
    '北京高德图强科技有限公司',
    '为服务区、地图、路线导航、特色美食、司机之家、充电等功能提供定位和路线导航',
    '推荐附近服务区、路线导航',
    '经您同意后获取设备位置',
    '经纬度（精准位置），仅在您使用上述功能期间，由设备的定位模块自动获取',
  )

export const kits = [
  mapKit('地图SDK'),
  kit(
    policyUrls.pay,
    'APP支付客户端SDK',
    '支付宝(杭州)信息技术有限公司',
    '提供订单支付时付款服务',
    '在线点餐、桌餐预定、储值会员充值、付费会员购买',
    '调用设备支付宝进行支付',
    '订单编号、订单金额、订单优惠金额、下单时间',
  ),
  mapKit('定位SDK'),
  kit(
    policyUrls.deviceId,
    '移动智能终端补充设备标识体系统一调用SDK',
    '中国信息通信研究院',
    '提供页面显示适配功能',
    '用户进入app后',
    '调用获取设备标识权限',
    '设备品牌、型号、屏幕分辨率、系统名称、系统版本',
  ),
  mapKit('轻量版地图SDK'),
]

export const shared: Entry = {
  policy: policyUrls.bank,
  rows: [
    ['产品/类型', '支付'],
    ['使用目的', '完成订单支付'],
    ['共享信息名称', `${appName}订单号、交易金额信息；`],
    ['共享方式', '内部数据共享'],
    ['第三方公司名称', `银联商务支付股份有限公司${defaultPlace.province}分公司`],
  ],
}
