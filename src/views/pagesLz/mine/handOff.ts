import { getStorage, setStorage } from '@/platform/storage'
import { jump, pageUrl } from '@/runtime'
import type { MemberCar } from '@/types'

const KEY = 'mine_card_info'

/** Opens the form for a car of the list, and hands the car over to it. */
export function openCar(car: MemberCar): void {
  setStorage(KEY, car)
  jump(pageUrl('pagesLz/mine/car', { id: car.id }))
}

/** The car that the form was opened for. Undefined if the member has opened the form for another car since. */
export function handedCar(id: string): MemberCar | undefined {
  const car = getStorage<MemberCar>(KEY)
  return String(car?.id) === id ? car : undefined
}
