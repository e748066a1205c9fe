/*
 * Changes the address of a placed order, with a check at hand that reads the order back from the
 * mall.
 */
import { mallAnswer, mallRecord } from '@/api/answers'
import { changeOrderAddress, getMallOrder } from '@/api/mallApi'
import type { MallAddress, MallOrderSummary } from '@/types'
import { lookUp, orArrived } from '@/utils/failures'

/**
 * True only if all four receiver fields equal those of the address exactly. An order without a
 * record becomes `{}`, which matches no filled-in address.
 */
async function goesTo({ orderSn }: MallOrderSummary, address: MallAddress): Promise<boolean> {
  const order = mallRecord(await lookUp(() => getMallOrder({ orderSn }))) ?? {}
  return (
    order.receiverAddress === address.detailAddress &&
    order.receiverMobile === address.dealMobile &&
    order.receiverName === address.memberName &&
    order.receiverAreaInfo === address.addressAll
  )
}

/** Changes the address of a placed order, and gives the text to show the member. */
export async function readdress(order: MallOrderSummary, address: MallAddress): Promise<string> {
  const { orderSn } = order
  const sent = changeOrderAddress({ orderSn, addressId: address.addressId, addressJsonStr: JSON.stringify(address) })
  const answer = await orArrived(sent.then(mallAnswer), () => goesTo(order, address))
  // The fixed text serves when the answer or its `msg` is missing; an empty `msg` is passed on.
  return answer?.msg ?? '修改成功'
}
