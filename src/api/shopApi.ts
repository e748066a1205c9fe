import type { InvoicableOrder } from '@/types'
import { get } from './endpoint'

export const getInvoiceOrderShop = get<InvoicableOrder[]>('/appOnlineDistributionOrder/getInvoiceOrder', 'shop')
