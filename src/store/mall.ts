import { defineStore } from 'pinia'
import { getStorage, removeStorage, setStorage } from '@/platform/storage'
import type {
  ChatBaseInfo,
  MallAddress,
  MallCart,
  MallTokens,
  MallUserCenter,
  MallUserInfo,
  MemberConfig,
} from '@/types'
import { fitting } from '@/utils/fitting'
import { num } from '@/utils/values'
import { sessionEpoch } from './sessionEpoch'

/** The CSS variables of the mall's theme, or 'ERROR' when the theme couldn't be loaded. */
type MallStyle = Record<string, string> | 'ERROR'

const cartShape: MallCart = { storeCartGroupList: [{ promotionCartGroupList: [{ cartList: [{}] }] }] }

/** The cart that the phone keeps for a guest. */
export const guestCart = (): MallCart | undefined => fitting(getStorage('cart_list'), cartShape)

/** How many lines the guest's cart has. */
export function guestLines(): number {
  const stores = guestCart()?.storeCartGroupList ?? []
  const groups = stores.flatMap(store => store.promotionCartGroupList ?? [])
  return groups.flatMap(group => group.cartList ?? []).length
}

const session = () => ({
  hasLogin: false,
  userInfo: {} as MallUserInfo,
  userCenterData: {} as MallUserCenter,
  cartData: {} as MallCart,
  addressList: [] as MallAddress[],
  chatBaseInfo: {} as ChatBaseInfo,
  /** How many lines the member's or the guest's cart has. */
  cartNum: guestLines(),
  /** How many chat messages are not yet read. */
  msgNumState: 0,
})

export const useMallStore = defineStore('mall', {
  state: () => ({
    ...session(),
    userInfo: getStorage<MallUserInfo>('userInfo') ?? {},
    userCenterData: getStorage<MallUserCenter>('userCenterData') ?? {},
    chatBaseInfo: getStorage<ChatBaseInfo>('chatBaseInfo') ?? {},
    mallStoreShowIsEnable: false,
    memberConfig: {} as MemberConfig,
    xDiyStyle: {} as MallStyle,
  }),
  getters: {
    /** Whether the member pays the prices of super members. */
    isSuper: ({ userCenterData }) => num(userCenterData.isSuper) === 1,
  },
  actions: {
    /** Keeps the tokens of a login or a renewal. If a renewal lacks the `memberId`, the known one stays. */
    memberLogin({ role = 'member', access_token, refresh_token, ...member }: MallTokens) {
      const { memberId, member_access_token, member_refresh_token } = this.userInfo
      this.hasLogin = true
      this.userInfo = {
        memberId,
        member_access_token,
        member_refresh_token,
        ...member,
        [`${role}_access_token`]: access_token,
        [`${role}_refresh_token`]: refresh_token,
      }
      setStorage('userInfo', this.userInfo)
    },
    logout() {
      Object.assign(this, session())
      for (const key of ['addressId', 'userInfo', 'userCenterData', 'chatBaseInfo'] as const) removeStorage(key)
    },
    setUserCenterData(member: MallUserCenter) {
      this.userCenterData = member
      setStorage('userCenterData', member)
    },
    saveChatBaseInfo(chat: ChatBaseInfo) {
      this.chatBaseInfo = chat
      setStorage('chatBaseInfo', chat)
    },
    saveDiyStyle(style: MallStyle) {
      this.xDiyStyle = style
      setStorage('xDiyStyle', style)
    },
  },
})

/** Gives a function that tells later whether an answer still belongs to the mall session that is open now. */
export function rememberMallSession(): () => boolean {
  const epoch = sessionEpoch()
  return () => epoch === sessionEpoch() && useMallStore().hasLogin
}
