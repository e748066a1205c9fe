/*
 * Keeps the invoice titles of each member in shared state and adds new ones. Members have separate
 * lists but share one counter for the ids, so an id is unique across members. Callers get the
 * stored list itself rather than a copy, and adding a title changes that list in place.
 */
import type { MallInvoiceTitle, Sent } from '@/types'
import { state } from '../kit'
import type { Member } from '../members'

type Title = Sent<MallInvoiceTitle> & { invoiceId: number }

const [PERSON, COMPANY] = [1, 2]
const [ORDINARY, VALUE_ADDED_TAX] = [1, 2]

/**
 * Both companies below take these fields, so neither is the default; the person's title is.
 */
const company = {
  titleType: COMPANY,
  taxCode: '91650100MA78A2B36X',
  invoiceContent: 1,
  isDefault: 0,
}

/**
 * `last` has to be no lower than the ids in use. The first title added gets 605.
 */
const books = state<{ last: number; of: Record<number, Title[]> }>(() => ({
  last: 604,
  of: {
    1: [
      {
        ...company,
        invoiceId: 601,
        invoiceType: ORDINARY,
        invoiceTitle: '新疆远途物流运输有限公司乌鲁木齐经济技术开发区分公司',
        receiverEmail: 'caiwu@example.com',
      },
      {
        ...company,
        invoiceId: 602,
        invoiceType: VALUE_ADDED_TAX,
        companyName: '天山车队服务部',
        registerAddr: '乌鲁木齐市高新区长春中路88号',
        registerPhone: '13800000001',
        bankName: '天山农商银行',
        bankAccount: '6222020200012345678',
        receiverName: '林晓路',
        receiverMobile: '13800000001',
        receiverAddress: '乌鲁木齐市天山区人民路 12 号',
      },
      {
        invoiceId: 603,
        titleType: PERSON,
        invoiceType: ORDINARY,
        invoiceTitle: '林晓路',
        invoiceContent: 1,
        receiverEmail: 'lin@example.com',
        isDefault: 1,
      },
    ],
  },
}))

/** The names and companies for which the member can get invoices from the mall. */
export const titlesOf = ({ id }: Member): Title[] => (books.of[id] ??= [])

export function addTitle(who: Member, title: Sent<MallInvoiceTitle>): number {
  const titles = titlesOf(who)
  // `Number` makes a '0' sent as text count as no. The others are cleared before the new title
  // joins them, so it keeps its own mark.
  if (Number(title.isDefault)) for (const other of titles) other.isDefault = 0
  // `invoiceId` comes after the spread, so an id sent along with the title can't replace the new
  // one.
  titles.unshift({ ...title, invoiceId: ++books.last })
  return books.last
}
