import { cancleNoPayOrderApi, getOrderBaseInfoApi } from '@/api/lzApi'
import { getDefaultImage } from '@/domain/store'
import { areaAddress } from '@/settings'
import type { FoodOrderRecord, OrderLine } from '@/types'
import { groupsOf } from '@/utils/lists'
import { pictureUrl } from '@/utils/pictures'
import { isRecord, num, parseJson } from '@/utils/values'
import { confirmCancel, type Wording } from './cancelling'

/** The goods of an order; none if they can't be read. */
const goodsOf = ({ goodsInfo }: FoodOrderRecord) =>
  [parseJson<OrderLine | OrderLine[]>(goodsInfo, [])]
    .flat()
    .filter((line): line is OrderLine => isRecord(line))
    .map(line => ({ ...line, picture: pictureUrl(line.img, getDefaultImage(line.classify)) }))

/** The goods of an order, grouped by store. Goods without a store id belong to the store of the order. */
function storesOf({ storeId, storeName, storeIcon }: FoodOrderRecord, goods: ReturnType<typeof goodsOf>) {
  const groups = groupsOf(goods, line => String(line.storeId ?? storeId))
  return (groups.length ? groups : [goods]).map(lines => {
    const { storeId: id = storeId, storeName: name = storeName } = lines[0] ?? {}
    return { id, name, icon: String(id) === String(storeId) ? storeIcon : undefined, goods: lines }
  })
}

/** An order of food as pages use it. */
export function readFoodOrder(record: FoodOrderRecord) {
  const status = num(record.status, NaN)
  const goods = goodsOf(record)
  return {
    ...record,
    status,
    orderType: num(record.orderType),
    address: record.serviceAreaAddress || record.serviceAreaDirection || areaAddress,
    goods,
    stores: storesOf(record, goods),
    totalCount: goods.reduce((total, { number }) => total + num(number), 0),
    isUnpaid: status === -1 || status === 0,
    /** True when the member can collect the order. Status 2 without a code means that the payment has failed. */
    isToCollect: status === 1 || (status === 2 && !!record.deliveryCode),
  }
}

export type FoodOrderView = ReturnType<typeof readFoodOrder>

const [DONE, CANCELLED] = [3, 6]

/** True when the order is paid, whether or not the member has collected it. */
export const isPaidFor = ({ isToCollect, status }: FoodOrderView): boolean => isToCollect || status === DONE

export async function findFoodOrder(orderno?: string): Promise<FoodOrderView | undefined> {
  const { orderBase } = await getOrderBaseInfoApi({ orderno })
  return orderBase && readFoodOrder(orderBase)
}

export const cancelFoodOrder = (orderno?: string, wording?: Wording): Promise<boolean> =>
  confirmCancel(
    {
      orderno: String(orderno),
      send: () => cancleNoPayOrderApi({ orderno }),
      async isCancelled() {
        const found = await findFoodOrder(orderno)
        return found && found.status === CANCELLED
      },
    },
    wording,
  )
