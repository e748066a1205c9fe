/*
 * Gives the text for an invoice's state; 0 and 1 read the same.
 */
import { labels } from '@/utils/labels'

export const invoiceState = labels({ 0: '开票中', 1: '开票中', 2: '全部成功', 3: '审核拒绝' })
