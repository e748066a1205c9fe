import { computed, ref, shallowRef } from 'vue'
import { getCouponTotal } from '@/api/appApi'
import { OTHER_GOODS } from '@/domain/coupon'
import { useRootStore } from '@/store'
import type { CouponCount } from '@/types'
import { latest } from '@/utils/latest'
import { listOf, num } from '@/utils/values'

export const ALL = -1
/** Coupons for goods are divided into those for stores and those for fuel stations. */
export const [OF_STORES, OF_STATIONS] = [1, 2]

const stateNames = [
  { name: '正常(0)', basename: '正常', value: '1' },
  { name: '已使用(0)', basename: '已使用', value: '2' },
  { name: '已过期(0)', basename: '已过期', value: '3' },
]
const kindNames = {
  0: '通用券',
  1: '油气券',
  2: '商品券',
  3: '充值券',
  4: '礼品券',
  5: '服务劵',
  6: '洗车券',
}
const partNames = { [OF_STATIONS]: '商品券', [OF_STORES]: '便利店券' }

/** Makes a tab for each type of coupons, with their number. Types without a name get none. */
const tabs = (counted: { type?: unknown; number?: unknown }[], names: Record<string, string>) =>
  counted.flatMap(({ type, number }) => {
    const name = names[String(type)]
    return name ? { name: `${name}(${Number(number) || 0})`, value: Number(type) } : []
  })

/** The tabs by which the member chooses coupons: by state, by kind and, for goods, by where they can be used. */
export function useWalletTabs() {
  const root = useRootStore()
  const header = computed(() => root.vuex_settings.couponFilterHeader ?? {})
  const counts = shallowRef<CouponCount[]>([])
  const [status, kind, part] = [ref(0), ref(ALL), ref(OF_STATIONS)]

  const countOf = ({ value }: { value?: unknown }) => counts.value.find(count => Number(count.status) === Number(value))

  const states = computed(() =>
    (listOf(header.value.statusList).length ? listOf(header.value.statusList) : stateNames).map(state => {
      const count = countOf(state)
      return {
        name: (count ? `${state.basename}(${num(count.number)})` : state.name) ?? '',
        value: String(state.value),
      }
    }),
  )
  const state = computed(() => states.value[status.value]!)

  const types = computed(() => {
    const found = countOf(state.value)?.types
    return found && listOf(found)
  })
  const kinds = computed(() => {
    if (!types.value) return []
    const sum = types.value.reduce((total, { number }) => total + num(number), 0)
    return [{ name: `全部(${sum})`, value: ALL }, ...tabs(types.value, header.value.typeObj ?? kindNames)]
  })
  const chosenKind = computed(() => kinds.value.find(({ value }) => value === kind.value) ?? kinds.value[0])

  const parts = computed(() => {
    if (chosenKind.value?.value !== OTHER_GOODS) return []
    const counted = listOf(types.value?.find(({ type }) => num(type) === OTHER_GOODS)?.subTypeTotals)
    const found = tabs(counted, partNames)
    return found.length ? found : tabs([{ type: OF_STATIONS }, { type: OF_STORES }], partNames)
  })
  const chosenPart = computed(() => parts.value.find(({ value }) => value === part.value) ?? parts.value[0])

  /** Chooses a state. The chosen kind stays if the new state has a tab for it. Otherwise all kinds show. */
  function chooseState(chosen: { value: string }) {
    status.value = states.value.findIndex(({ value }) => value === chosen.value)
    kind.value = chosenKind.value?.value ?? ALL
    if (!counts.value.length) void count()
  }

  function chooseKind({ value }: { value: number }) {
    kind.value = value
    part.value = OF_STATIONS
  }

  const choosePart = ({ value }: { value: number }) => (part.value = value)

  const newest = latest()
  /**
   * Loads the numbers of coupons, from which the tabs for the kinds are made. Until that has succeeded once, these tabs
   * are missing, coupons of all kinds show, and each tap on a state tries again.
   */
  const count = () =>
    newest(
      getCouponTotal({ status: '1', pattern: '' }),
      ({ data }) => (counts.value = listOf(data?.total)),
      () => !counts.value.length,
    ).catch(console.error)

  return { states, state, kinds, chosenKind, parts, chosenPart, chooseState, chooseKind, choosePart, count }
}
