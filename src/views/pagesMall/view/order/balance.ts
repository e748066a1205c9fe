import { mallRecord } from '@/api/answers'
import { getMallAddresses, getMallInvoiceTitles, getMallOrder, getMallPayInfo, submitBalance } from '@/api/mallApi'
import { invoiceText, titleName } from '@/domain/mallTools'
import type { InvoiceChoice } from '@/runtime'
import type { MallAddress, MallInvoiceTitle, MallOrderDetail } from '@/types'
import { isRefusal } from '@/utils/failures'
import { listOf, num } from '@/utils/values'
import { type Notes, parcelText } from './checkout'
import { CREATED } from './sentOrders'

/** The address of an order, written like `parcelText` writes one of the member's, so that the two can be compared. */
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
 * Reads from an order whose deposit is paid what the member has told for it: the balance takes that over. The order
 * holds the address and the invoice title only as text, so this finds the member's address and title with exactly the
 * same text. An address that is only similar doesn't count: the goods would go there.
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
 * Finds the order whose balance is due, with what the member has told for it. `lacksInvoice`: the order has an invoice,
 * but the member's titles couldn't be loaded.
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
 * Looks for a balance whose answer got lost, and gives its payment number. Gives nothing if the order has another
 * price, address, remark or invoice than the member has agreed to: then the balance hasn't arrived.
 */
async function findBalance(orderSn: string | undefined, notes: Notes, agreed: number) {
  const { order, lacksInvoice, notes: told } = await findOrdered(orderSn)
  const { dealState, needPay } = mallRecord(await getMallPayInfo({ paySn: order.paySn, payFrom: 1 })) ?? {}
  const isAsAgreed = num(needPay) === agreed && !lacksInvoice && noteText(told) === noteText(notes)
  return num(dealState) !== CREATED || isAsAgreed ? order.paySn : undefined
}

/** Sends a balance and gives its payment number. If the answer gets lost, the order tells whether it has arrived. */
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
