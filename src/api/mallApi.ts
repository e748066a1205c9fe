import type {
  DecoTopic,
  MallCoupon,
  MallPage,
  MallSetting,
  MallTokens,
  MallUserCenter,
  Numeric,
  SaveAmount,
} from '@/types'
import { get, post } from './mallEndpoint'

export const logInToMall = post<MallTokens>('v3/member/front/login/tuqi/login', { withoutToken: true })

export const getMallMember = get<MallUserCenter>('v3/member/front/member/memberInfo')
export const getMallMemberInfo = get<MallUserCenter>('v3/member/front/member/getInfo')
export const getMemberSettings = get<MallSetting[]>('v3/member/front/memberSetting/getSettingList')

export const getCartCount = get<Numeric>('v3/business/front/cart/cartNum')

export const getSavedAmount = post<SaveAmount>('v3/goods/front/goods/saveAmount')

export const getMallSettings = get<string[]>('v3/system/front/setting/getSettings', { withoutToken: true })
export const getDecoratedTopic = get<DecoTopic>('v3/system/front/deco/special')

export const getMallCoupons = get<MallPage<MallCoupon>>('v3/promotion/front/coupon/list')

export const getUnreadCount = get<Numeric>('v3/helpdesk/front/chat/unReadMsgNum')

export const saveBehavior = post('v3/statistics/front/member/behavior/save')
