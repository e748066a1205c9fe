import { computed, reactive, shallowRef, watch } from 'vue'
import { toast } from '@/platform/feedback'
import { edition } from '@/settings'
import { useRootStore } from '@/store'
import type { InvoicableOrder } from '@/types'
import { roundMoney } from '@/utils/money'
import { num } from '@/utils/values'

interface Offer {
  orders: () => InvoicableOrder[]
  /** The amount in yuan for which an order can have an invoice. */
  worth: (order: InvoicableOrder) => number
  /** The number of the order that is ticked as soon as it is listed. */
  wanted?: string
}

/** Gives what identifies a row. The order number isn't enough: packages that were bought together share it. */
export const rowKey = ({ id, orderno }: InvoicableOrder) => id ?? orderno

/** The orders that the member ticks for an invoice. `fits` tells whether their total allows one. */
export function useChoice({ orders, worth, wanted }: Offer) {
  const root = useRootStore()
  const chosen = shallowRef<InvoicableOrder[]>([])

  watch(orders, listed => {
    const first = wanted ? listed.find(({ orderno }) => orderno === wanted) : undefined
    if (first) wanted = undefined
    const keys = new Set([...chosen.value, ...(first ? [first] : [])].map(rowKey))
    chosen.value = [...keys].flatMap(key => listed.find(order => rowKey(order) === key) ?? [])
  })

  function toggle(order: InvoicableOrder) {
    const others = chosen.value.filter(other => other !== order)
    chosen.value = others.length < chosen.value.length ? others : [...chosen.value, order]
    const most = edition.ordersPerInvoice
    if (chosen.value.length < most) return
    chosen.value = chosen.value.slice(0, most)
    toast(`单次开票最多${most}个订单`)
  }

  const least = computed(() => num(root.vuex_settings.invoiceMinMoney))
  const most = computed(() => num(root.vuex_settings.invoiceMaxMoney, 10_000_000))
  const total = computed(() => roundMoney(chosen.value.reduce((sum, order) => sum + worth(order), 0)))
  const fits = computed(() => chosen.value.length > 0 && total.value >= least.value && total.value <= most.value)

  return reactive({ chosen, toggle, least, most, total, fits })
}
