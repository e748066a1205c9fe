import { mallRecord } from '@/api/answers'
import { getMallAddresses, getMallInvoiceTitles, getMallOrder, getMallPayInfo, submitBalance } from '@/api/mallApi'
import { invoiceText, titleName } from '@/domain/mallTools'
import type { InvoiceChoice } from '@/runtime'
import type { MallAddress, MallInvoiceTitle, MallOrderDetail } from '@/types'
import { isRefusal } from '@/utils/failures'
import { listOf, num } from '@/utils/values'
import { type Notes, parcelText } from './checkout'
import { CREATED } from './sentOrders'

/** An order's address in the same format as `parcelText`, to compare it with the member's saved addresses. */
const receiverText = ({ receiverName, receiverMobile, receiverAreaInfo, receiverAddress }: MallOrderDetail): string =>
  [receiverName, receiverMobile, receiverAreaInfo, receiverAddress].join()

function findInvoice(text = '', titles: MallInvoiceTitle[]): InvoiceChoice | undefined {
  const choices = titles.flatMap(title => {
    const choice = { invoiceId: title.invoiceId!, title: titleName(title) }
    const contents = num(title.invoiceContent) === 2 ? ([2, 1] as const) : ([1, 2] as const)
    return contents.map(content => ({ ...choice, content }))
  })
  return choices.find(choice => invoiceText(choice) === text) ?? choices.find(({ title }) => title === text)
}

/**
 * Reads the address, remarks and invoice that the member gave with the deposit. The order has address and invoice title
 * only as text, so this looks for saved ones with exactly the same text: goods must not go to a similar address.
 */
export function readOrdered(order: MallOrderDetail, addresses: MallAddress[], titles: MallInvoiceTitle[]): Notes {
  const { invoice, orderRemark = '' } = order
  const parts = listOf(order.childOrdersVOS)
  return {
    addressId: addresses.find(address => parcelText(address) === receiverText(order))?.addressId,
    remarks: Object.fromEntries(parts.map(part => [part.storeId ?? '', part.orderRemark ?? orderRemark])),
    invoice: findInvoice(invoice?.invoiceTitle, titles),
  }
}

/**
 * Finds the order whose balance is due, with the address, remarks and invoice that the member gave with the deposit.
 * `lacksInvoice`: the order has an invoice, but the member's invoice titles couldn't be loaded.
 */
export async function findOrdered(orderSn?: string) {
  const [order = {}, addresses, titles] = await Promise.all([
    getMallOrder({ orderSn }).then(mallRecord),
    getMallAddresses().then(mallRecord),
    getMallInvoiceTitles()
      .then(answer => listOf(mallRecord(answer)?.list))
      .catch(() => undefined),
  ])
  const lacksInvoice = !titles && !!order.invoice?.invoiceTitle
  return { order, lacksInvoice, notes: readOrdered(order, listOf(addresses), listOf(titles)) }
}

const noteText = ({ addressId, remarks, invoice }: Notes): string => {
  const written = Object.entries(remarks).filter(([, remark]) => remark)
  return [addressId, invoice?.invoiceId, invoice?.content, ...written].join()
}

/**
 * Called when the answer to `submitBalance` got lost. Gives the order's payment number if the request has arrived. It
 * hasn't if the order is still `CREATED` and differs from what the member has agreed to.
 */
async function findBalance(orderSn: string | undefined, notes: Notes, agreed: number) {
  const { order, lacksInvoice, notes: told } = await findOrdered(orderSn)
  const { dealState, needPay } = mallRecord(await getMallPayInfo({ paySn: order.paySn, payFrom: 1 })) ?? {}
  const isAsAgreed = num(needPay) === agreed && !lacksInvoice && noteText(told) === noteText(notes)
  return num(dealState) !== CREATED || isAsAgreed ? order.paySn : undefined
}

/** Submits the balance (the rest of the price, after the deposit) and gives its payment number. */
export async function sendBalance(
  request: Parameters<typeof submitBalance>[0],
  orderSn: string | undefined,
  notes: Notes,
  agreed: number,
): Promise<string | undefined> {
  try {
    return mallRecord(await submitBalance(request))?.paySn
  } catch (failure) {
    const found = isRefusal(failure) ? undefined : await findBalance(orderSn, notes, agreed)
    if (found) return found
    throw failure
  }
}
