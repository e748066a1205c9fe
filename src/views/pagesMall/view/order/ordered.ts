import { mallRecord } from '@/api/answers'
import { getMallAddresses, getMallInvoiceTitles, getMallOrder, getMallPayInfo, submitBalance } from '@/api/mallApi'
import { invoiceText, titleName } from '@/domain/mallTools'
import type { InvoiceChoice } from '@/runtime'
import type { MallAddress, MallInvoiceTitle, MallOrderDetail } from '@/types'
import { isRefusal } from '@/utils/failures'
import { listOf, num } from '@/utils/values'
import { type Notes, parcelText } from './checkout'
import { CREATED } from './sentOrders'

/** Where an order goes, in the words of `parcelText`. */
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
 * What the member has told for an order that is placed. It says so in words, and what the member still has in the same
 * words is meant: nothing goes to an address that only resembles it.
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

/** `lacksInvoice`: it has an invoice of which nobody knows the title, whose list can't be had. */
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

/** The payment of a balance, unless its order costs something else than was agreed to, or says something else. */
async function findBalance(orderSn: string | undefined, notes: Notes, agreed: number) {
  const { order, lacksInvoice, notes: told } = await findOrdered(orderSn)
  const { dealState, needPay } = mallRecord(await getMallPayInfo({ paySn: order.paySn, payFrom: 1 })) ?? {}
  const isAsAgreed = num(needPay) === agreed && !lacksInvoice && noteText(told) === noteText(notes)
  return num(dealState) !== CREATED || isAsAgreed ? order.paySn : undefined
}

/** Sends a balance and gives its payment. Its order was there before, and tells whether one has arrived whose answer got lost. */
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
