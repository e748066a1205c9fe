/*
 * Keeps the member's meal cards and the one in use. `cardId` links the actions: `setUserInfo` and
 * `checkCard` set it, and the next `setUserInfo` looks for it in the new list. Of this state, only
 * the token is saved to the phone's storage.
 */
import { defineStore } from 'pinia'
import { getStorage, setStorage } from '@/platform/storage'
import type { MealCard, MealCardMember, Numeric } from '@/types'
import { listOf } from '@/utils/values'

interface UserState {
  token: string
  userInfo: MealCardMember
  cardList: MealCard[]
  fileHead: string
  cardId?: Numeric
}

/** The member as the meal-card shop knows them; empty until loaded from there. The app's own member is `vuex_user`. */
export const useUserStore = defineStore('user', {
  state: (): UserState => ({
    token: getStorage<string>('token') ?? '',
    userInfo: {},
    cardList: [],
    fileHead: '',
    cardId: undefined,
  }),
  actions: {
    setToken(token: string) {
      this.token = token
      setStorage('token', token)
    },
    setUserInfo(member: MealCardMember) {
      this.cardList = listOf(member.appUserCardDtoList)
      // Ids can be numbers or text, so 1 and '1' must count as the same card. If the card is gone
      // or none was chosen, the first one is taken.
      const card = this.cardList.find(({ id }) => String(id) === String(this.cardId)) ?? this.cardList[0]
      this.userInfo = member
      // Without cards, `userInfo` stays the member as sent, with nothing copied from an earlier
      // card.
      if (!card) return
      const { id, balance, couponNumber, companyId, companyName, memberName } = card
      this.cardId = id
      this.userInfo = { ...member, cardId: id, balance, couponNumber, companyId, companyName, memberName }
    },
    // Takes over the member's `cardId` without looking it up in `cardList`.
    checkCard(member: MealCardMember) {
      this.cardId = member.cardId
      this.userInfo = member
    },
    setFileHead({ fileHeadUrl = '' }: { fileHeadUrl?: string }) {
      this.fileHead = fileHeadUrl
    },
  },
})
