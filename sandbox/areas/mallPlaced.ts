/*
 * Serves orders that somebody else has put together for a member, and offers two actions that make
 * such orders. `newPlaced` stores the order in `placed` and returns the confirmation page with its
 * number; `getPreparedOrder` later gives out the address, points and reservation answers under
 * that number.
 */
import { getPreparedOrder } from '@/api/mallApi'
import { action, appPage } from '../control'
import { type Call, on, Refusal } from '../kit'
import { placed, placedFor } from '../mall/placed'
import { pieces } from '../mall/prices'
import { memberOf } from '../members'
import { newNumber } from '../numbers'
import { mallMember } from './mall'

on(getPreparedOrder, call => {
  const { address, points, reserve } = placedFor(mallMember(call), call.data.orderSn)
  return { memberAddress: address, integral: points, reserveInfo: reserve }
})

const page = 'pagesMall/view/order/confirmOrder'

/**
 * Everything has a default, so the action also works without data.
 */
function newPlaced({ phone = '13800000001', names = ['精河枸杞', '便携充气泵'], points = 200 }: Call['data']): string {
  const owner = memberOf(phone)
  if (!owner) throw new Refusal('There is no such member.')
  const lines = (names as string[]).map(name => pieces(owner, name))
  const sn = newNumber('D')
  placed.push({
    ...{ sn, owner, lines, points },
    address: {
      addressId: 9001,
      memberName: '客服代填',
      dealMobile: owner.phone,
      addressAll: '新疆维吾尔自治区乌鲁木齐市沙依巴克区',
      detailAddress: '友好南路 25 号',
    },
    reserve: lines.flatMap(({ goods: { asks = [] } }) =>
      asks.map(([reserveName]) => ({
        reserveName,
        reserveValue: reserveName.includes('手机') ? owner.phone : '已登记',
      })),
    ),
  })
  return appPage(page, { orderSn: sn, type: 'place', ifcart: 2 })
}

action('Mall orders', 'placeOrder', 'Somebody puts an order together for the member', newPlaced)
// `names` stands after the spread, so the service replaces any names in the data.
action('Mall orders', 'placeService', 'The same with a service', data =>
  newPlaced({ ...data, names: ['内饰深度清洁券'] }),
)
