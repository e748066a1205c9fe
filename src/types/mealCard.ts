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

/** The member of the meal-card shop, with the fields of the chosen card. */
export interface MealCardMember extends MealCardFields {
  cardId?: Numeric
  appUserCardDtoList?: MealCard[]
}
