/*
 * Answers a member's calls to list, add and delete invoice titles, all on the list that `titlesOf`
 * gives for that member.
 */
import { addMallInvoiceTitle, deleteMallInvoiceTitle, getMallInvoiceTitles } from '@/api/mallApi'
import { on, Refusal } from '../kit'
import { addTitle, titlesOf } from '../mall/invoiceTitles'
import { mallMember } from './mall'

on(getMallInvoiceTitles, call => ({ list: titlesOf(mallMember(call)) }))

on(addMallInvoiceTitle, call => addTitle(mallMember(call), call.data))

on(deleteMallInvoiceTitle, call => {
  const titles = titlesOf(mallMember(call))
  // Ids are compared as text, so a number and a string can match.
  const place = titles.findIndex(({ invoiceId }) => String(invoiceId) === String(call.data.invoiceIds))
  if (place < 0) throw new Refusal('发票抬头不存在', 255)
  titles.splice(place, 1)
})
