import { mallAnswer, mallRecord } from '@/api/answers'
import { changeOrderAddress, getMallOrder } from '@/api/mallApi'
import { getStorage, setStorage } from '@/platform/storage'
import { ofThisSession } from '@/store'
import type { MallAddress, MallOrderSummary, MallResponse } from '@/types'
import { inTime, orArrived } from '@/utils/failures'

const KEY = 'readdressedOrders'
const KEPT = 20

const readdressed = () => getStorage<string[]>(KEY) ?? []

/** Whether its member has changed the address by hand. They have seen the order, and mean what they have chosen there. */
export const isReaddressed = ({ orderSn }: MallOrderSummary): boolean => readdressed().includes(String(orderSn))

let last: Promise<unknown> = Promise.resolve()

/** Changes go out one after the other, so that the last one counts. */
function inTurn<T>(change: () => Promise<T>): Promise<T> {
  const own = last.then(ofThisSession(change))
  last = own.catch(() => {})
  return own
}

const send = ({ orderSn }: MallOrderSummary, address: MallAddress) =>
  changeOrderAddress({ orderSn, addressId: address.addressId, addressJsonStr: JSON.stringify(address) })

async function goesTo({ orderSn }: MallOrderSummary, address: MallAddress): Promise<boolean> {
  const order = mallRecord(await inTime(getMallOrder({ orderSn }))) ?? {}
  return (
    order.receiverAddress === address.detailAddress &&
    order.receiverMobile === address.dealMobile &&
    order.receiverName === address.memberName &&
    order.receiverAreaInfo === address.addressAll
  )
}

/** Lets an order go where its member has chosen on it, and gives what there is to say. */
export const readdressByHand = (order: MallOrderSummary, address: MallAddress): Promise<string> =>
  inTurn(async () => {
    const answer = await orArrived(send(order, address).then(mallAnswer), () => goesTo(order, address))
    setStorage(KEY, [...readdressed(), String(order.orderSn)].slice(-KEPT))
    return answer?.msg ?? '修改成功'
  })

/** Lets an order go where its checkout says by now, unless it has been changed by hand. */
export const readdress = (order: MallOrderSummary, address: MallAddress): Promise<MallResponse | undefined> =>
  inTurn(async () => (isReaddressed(order) ? undefined : send(order, address)))
