/*
 * Keeps the invoice titles that members save, and suggests companies while a title is typed. All
 * titles share one list, each with its owner's id; reading one, changing and deleting go through
 * titleOf, which finds a title just for its owner. The owner field is blanked before a title is
 * sent.
 */
import {
  delInvoiceLookUp,
  getRisesLike,
  getUserInvoiceLookUp,
  insertInvoiceLookUp,
  updateInvoiceLookUp,
} from '@/api/appApi'
import type { InvoiceTitle, Sent } from '@/types'
import { invoices } from '../invoices'
import { answer, type Call, on, Refusal, state } from '../kit'
import { member } from '../members'

type Title = Sent<InvoiceTitle> & { id: number; owner: number }

const company = { type: 1, address: '乌鲁木齐市高新区长春中路88号', phone: '0991-3800000', deposit: '', account: '' }

const titles = state((): Title[] => [
  {
    ...company,
    id: 1,
    owner: 1,
    title: '新疆远途物流运输有限公司乌鲁木齐经济技术开发区分公司',
    number: '91650100MA78A2B36X',
  },
  { ...company, id: 2, owner: 1, title: '天山车队服务部', number: '92650102MA7B3C4D5E', type: '1' },
  { id: 3, owner: 1, title: '林晓路', type: 0 },
])

/** The companies that are suggested while a member types the title of an invoice. */
const known = [
  { title: '新疆远途物流运输有限公司', number: '91650100MA78A2B36X' },
  { title: '新疆远山建设工程有限公司', number: '91650100MA78F6G71H' },
  { title: '天山好物商贸有限公司', number: '91650104MA77K8L92M' },
  { title: '丝路驿站餐饮管理有限公司', number: '91652300MA79N1P23Q' },
]

/**
 * Another member's title is refused just like one that doesn't exist. The id may come as text,
 * hence Number.
 */
function titleOf(call: Call, id: unknown): Title {
  const owner = member(call).id
  const found = titles.find(title => title.owner === owner && title.id === Number(id))
  if (!found) throw new Refusal('发票抬头不存在')
  return found
}

const sent = (title: Title) => ({ ...title, owner: undefined })

on(getUserInvoiceLookUp, call => {
  const who = member(call)
  const { invoiceId } = call.data
  const found = invoiceId ? [titleOf(call, invoiceId)] : titles.filter(({ owner }) => owner === who.id)
  // The email is taken from the first of the member's invoices in the list, and is undefined if
  // there is none.
  return answer({ data: found.map(sent), email: invoices.find(({ owner }) => owner === who)?.email })
})

on(insertInvoiceLookUp, call => {
  // One above the highest id of all members: 4 after the three at the start, and 1 for an empty
  // list.
  const id = Math.max(0, ...titles.map(title => title.id)) + 1
  // id and owner come after the spread, so values of those names in the request can't replace
  // them.
  titles.push({ ...call.data, id, owner: member(call).id })
})

on(updateInvoiceLookUp, call => void Object.assign(titleOf(call, call.data.id), call.data))

// titleOf throws for an unknown title before splice runs. Otherwise indexOf could give -1, and
// splice would remove the last title.
on(delInvoiceLookUp, call => void titles.splice(titles.indexOf(titleOf(call, call.data.invoiceid)), 1))

// Spaces are dropped from the typed text alone, so a name typed with gaps still matches.
on(getRisesLike, ({ data: { name = '' } }) => known.filter(({ title }) => title.includes(name.replace(/\s/g, ''))))
