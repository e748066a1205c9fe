import { mallRecord } from '@/api/answers'
import { getMallAddresses, getMallInvoiceTitles, getMallOrder } from '@/api/mallApi'
import { invoiceText, titleName } from '@/domain/mallTools'
import type { InvoiceChoice } from '@/runtime'
import type { MallAddress, MallInvoiceTitle, MallOrderDetail } from '@/types'
import { listOf, num } from '@/utils/values'
import { type Notes, parcelText } from './checkout'

/** Where an order goes, in the words of `parcelText`. */
export const receiverText = ({
  receiverName,
  receiverMobile,
  receiverAreaInfo,
  receiverAddress,
}: MallOrderDetail): string => [receiverName, receiverMobile, receiverAreaInfo, receiverAddress].join()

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

/** The invoice and the remarks of an order. */
export const notesText = ({ remarks, invoice }: Notes): string =>
  [invoice?.invoiceId, invoice?.content, ...Object.entries(remarks).filter(([, remark]) => remark)].join()

/** Whether two orders are told the same. */
export function isToldAlike(...notes: [Notes, Notes]): boolean {
  const [one, other] = notes.map(told => [told.addressId, notesText(told)].join())
  return one === other
}
