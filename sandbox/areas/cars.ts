/*
 * Keeps the cars of the sandbox members in memory and answers the requests to list, add, change
 * and delete them. A car is looked up only among those of the caller, while a plate has to be
 * unique among all members.
 */
import { bindingCarApi, deleteMemberCarApi, getMemberCarListApi, updateBindingCarApi } from '@/api/lzApi'
import type { MemberCar, Sent } from '@/types'
import { answer, type Call, on, Refusal, state } from '../kit'
import { member, type Member } from '../members'

type Car = Sent<MemberCar> & { id: number }

const garage = state<{ last: number; of: Record<number, Car[]> }>(() => ({
  last: 21,
  of: {
    1: [
      { id: 11, carPlate: '新A6T829', carType: 2, fuel: '95#', oilname: '95#', qydisable: 0 },
      { id: 12, carPlate: '新AD12345', carType: '2', fuel: '电' },
    ],
    2: [{ id: 21, carPlate: '新B70365', carType: 1, fuel: '0#,LNG', oilname: '0#', tailName: '挂车' }],
  },
}))

const carsOf = (call: Call) => (garage.of[member(call).id] ??= [])

function find(call: Call): Car {
  const found = carsOf(call).find(({ id }) => id === Number(call.data.id))
  if (!found) throw new Refusal('车辆不存在')
  return found
}

/** Whether the plate belongs to somebody else. */
export const isOthersPlate = ({ id }: Member, plate: string) =>
  Object.entries(garage.of).some(([owner, cars]) => Number(owner) !== id && cars.some(car => car.carPlate === plate))

/** Saves a car, unless another one has the same plate. */
function save(car: Car, { carPlate, carType, fuel, plateVin }: Call['data']) {
  const others = Object.values(garage.of).flat()
  // Leaving out the car itself lets an edit keep its plate.
  if (others.some(other => other !== car && other.carPlate === carPlate)) throw new Refusal('该车牌已被绑定')
  // Only these fields are written, so the id and a `tailName` stay, but one that the request
  // leaves out becomes undefined. `oilname` is the first fuel: '0#,LNG' gives '0#'.
  Object.assign(car, { carPlate, carType, fuel, plateVin, oilname: fuel.split(',')[0] })
}

on(getMemberCarListApi, carsOf)

on(bindingCarApi, call => {
  const added = { id: ++garage.last }
  // Throws for a plate in use before the car gets into the list.
  save(added, call.data)
  carsOf(call).push(added)
})

on(updateBindingCarApi, call => save(find(call), call.data))

on(deleteMemberCarApi, call => {
  const cars = carsOf(call)
  // `find` refuses an unknown id first, so `indexOf` can't give -1 and remove the last car.
  cars.splice(cars.indexOf(find(call)), 1)
  return answer({ msg: '删除成功' })
})
