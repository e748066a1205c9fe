/*
 * Keeps the user store in step with the meal card's requests. A rejected request leaves the store
 * as it was.
 */
import * as mealCard from '@/api/mealCardApi'
import { useUserStore } from '@/store'

export async function loginOut() {
  const answer = await mealCard.loginOut()
  const store = useUserStore()
  store.setToken('')
  store.setUserInfo({})
  return answer
}

export async function getMemberInfo() {
  const { data = {} } = await mealCard.getMemberInfo()
  useUserStore().setUserInfo(data)
  return data
}
