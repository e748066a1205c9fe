import type { Numeric } from './wire'

interface MealCardFields {
  balance?: Numeric
  couponNumber?: Numeric
  companyId?: Numeric
  companyName?: string
  memberName?: string
}

export interface MealCard extends MealCardFields {
  id?: Numeric
}

/** The member's account in the meal-card shop. It also has the fields of the meal card that the member has chosen. */
export interface MealCardMember extends MealCardFields {
  cardId?: Numeric
  appUserCardDtoList?: MealCard[]
}
