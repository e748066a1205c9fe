/*
 * Turns invoice records into display text. An empty `invoiceTitle` gives way to `companyName`, and
 * a missing one to ''.
 */
import type { InvoiceChoice } from '@/runtime'
import type { MallInvoiceTitle } from '@/types'

const contents = { 1: '商品明细', 2: '商品类别' }

export const titleName = ({ invoiceTitle, companyName = '' }: MallInvoiceTitle): string => invoiceTitle || companyName

export const invoiceText = ({ title, content }: InvoiceChoice): string => `${title} ${contents[content]}`
