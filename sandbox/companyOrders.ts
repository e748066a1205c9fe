import { roundMoney } from '@/utils/money'
import { state } from './kit'
import { memberOf } from './members'
import { energyStations } from './network/energyStations'
import type { Order } from './orders'
import { hoursAgo, today } from './times'

export const ON_ACCOUNT = '企业挂账'

const PRICE = 7.06

/** Fuel that a company pays for a member who drives for it. The app lists it apart from the member's own orders. */
export const companyOrders = state(() =>
  Array.from({ length: 14 }, (_, index): Order<'energy'> => {
    const createTime = hoursAgo(index ? 5 + index * 61 : today(5))
    const station = energyStations[(index * 7) % 40]!
    const quantity = 260 + ((index * 37) % 90)
    const discount = index % 2 ? 0 : 30
    return {
      kind: 'energy',
      orderno: `QY${createTime.replace(/\D/g, '')}`,
      owner: memberOf('13800000001')!,
      title: station.record.name!,
      amount: roundMoney(quantity * PRICE - discount),
      state: 'paid',
      payName: index % 3 ? '企业账户' : ON_ACCOUNT,
      ...{ createTime, payTime: createTime, updateTime: createTime },
      details: { station, oil: '0#', quantity, price: PRICE, gun: 1 + (index % 8), discount, gift: 0 },
    }
  }),
)
