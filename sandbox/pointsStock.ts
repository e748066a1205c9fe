import type { Sent, StoreWares } from '@/types'
import { Refusal } from './kit'
import { pointsWares } from './network/pointsGoods'
import { type Order, orders, type Sold } from './orders'

type Request = Sold['food']['request']

/** The `payName` of orders for points: members pay the part in yuan when they collect the goods. */
export const AT_COUNTER = '线下支付'
const IN_SALE = 20

/** How many pieces members have bought. Refunded pieces can be bought again. */
const sold = (isMeant: (id: unknown, request: Request) => boolean): number =>
  orders
    .filter((order): order is Order<'food'> => order.kind === 'food' && order.state === 'paid')
    .map(({ details }) => details.request)
    .filter(({ payName }) => payName === AT_COUNTER)
    .flatMap(request => request.goodsInfo.filter(({ id }: { id: unknown }) => isMeant(String(id), request)))
    .reduce((sum, { number }) => sum + number, 0)

export function stockOf({ id, inventory }: Sent<StoreWares>) {
  const gone = sold(other => other === String(id))
  return gone ? Math.max(0, Number(inventory) - gone) : inventory
}

const isCounted = ({ inventoryType }: Sent<StoreWares>) => Number(inventoryType) !== 1

/** How many pieces of a goods a flash sale has left, never more than the store has in stock. */
export const saleStockOf = (record: Sent<StoreWares>, seckillId: string | number) =>
  Math.min(
    isCounted(record) ? Number(stockOf(record)) : Infinity,
    IN_SALE - sold((_, request) => String(request.seckillId) === String(seckillId)),
  )

/** Refuses an order of more than there is. */
export function mustBeInStock({ seckillId, goodsInfo }: Request) {
  for (const { id, number } of goodsInfo) {
    const record = pointsWares.find(wares => String(wares.record.id) === String(id))?.record
    if (!record) continue
    const inStock = isCounted(record) ? Number(stockOf(record)) : Infinity
    if (number > (seckillId ? saleStockOf(record, seckillId) : inStock)) throw new Refusal('库存不足')
  }
}
