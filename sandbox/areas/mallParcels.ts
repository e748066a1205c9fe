/*
 * Answers the calls about shipping: what is still to be sent, where a parcel or a returned parcel
 * is, and which couriers there are. Orders and after-sales cases are looked up for the member who
 * calls.
 */
import { getCouriers, getOrderTrace, getReturnTrace, getUnsentGoods } from '@/api/mallApi'
import { mallPage, on, Refusal } from '../kit'
import { afterSaleWithSn } from '../mall/afterSales'
import { entryWithSn, imageOf, isMall } from '../mall/orders'
import { couriers, openOf, traceOf } from '../mall/shipping'
import { orders } from '../orders'
import { mallMember } from './mall'

// `openOf` is both filter and quantity: a line with 0 open pieces drops out. A gift is shown under
// its own name.
on(getUnsentGoods, call =>
  entryWithSn(mallMember(call), call.data.orderSn)
    .parts.flatMap(({ lines }) => lines)
    .filter(openOf)
    .map(line => ({
      productId: line.product.id,
      goodsId: line.goods.id,
      productImage: imageOf(line),
      goodsName: line.gift ?? line.goods.name,
      goodsBrief: line.goods.brief,
      productPrice: line.price,
      deliverNum: openOf(line),
    })),
)

on(getOrderTrace, call => {
  const owner = mallMember(call)
  // Deleted parts are searched too, so their parcels can still be traced. Another member's parcel
  // counts as not found.
  const parcels = orders
    .filter(isMall)
    .filter(order => order.owner === owner)
    .flatMap(({ details }) => details.parts.flatMap(({ parcels }) => parcels))
  const parcel = parcels.find(({ id }) => String(id) === String(call.data.deliverId))
  if (!parcel) throw new Refusal('包裹不存在', 255)
  return traceOf(parcel)
})

on(getReturnTrace, call => {
  const { parcel } = afterSaleWithSn(mallMember(call), call.data.afsSn)
  if (!parcel) throw new Refusal('暂无物流信息', 255)
  return traceOf(parcel)
})

on(getCouriers, ({ data }) => {
  // Without a name the search text is empty and every courier matches.
  const found = couriers.filter(({ name }) => name.includes(data.expressName ?? ''))
  return mallPage(
    found.map(({ id, name }) => ({ expressId: id, expressName: name })),
    data,
  )
})
