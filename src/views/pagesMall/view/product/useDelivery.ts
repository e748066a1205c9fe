import { computed, ref, shallowRef, watch } from 'vue'
import { toldAnswer } from '@/api/answers'
import { getFreight, getMallAddresses } from '@/api/mallApi'
import type { RegionLevel } from '@/domain/address'
import { getSaveAmount } from '@/domain/mallSession'
import { isMallMember } from '@/domain/session'
import { toast } from '@/platform/feedback'
import { getStorage, setStorage } from '@/platform/storage'
import { onReturn } from '@/runtime'
import { useMallStore } from '@/store'
import type { MallAddress } from '@/types'
import { latest } from '@/utils/latest'
import { placeName } from '@/utils/text'
import { hasValue, listOf, num } from '@/utils/values'
import type { ShownProduct } from './product'

const NO_DELIVERY = 267

const addressText = ({ addressAll = '', detailAddress = '' }: MallAddress) => addressAll + detailAddress

/** Finds out whether a product can be sent to the chosen place, the freight, and how much a super member saves. */
export function useDelivery(product: () => ShownProduct | undefined, number: () => number) {
  const mall = useMallStore()

  /** The member's addresses; an empty list for a visitor. Undefined until they have loaded. */
  const addresses = shallowRef<MallAddress[]>()
  const isAsked = ref(false)
  const addressId = ref<MallAddress['addressId']>()
  /** The region that the member has chosen instead of one of their addresses. */
  const region = shallowRef<RegionLevel[]>()
  /** Grows with each tap on an address, even on the chosen one, so that a tap can load the freight again. */
  const choices = ref(0)

  const address = computed(() => {
    const list = addresses.value ?? []
    const chosen = list.find(known => String(known.addressId) === String(addressId.value))
    return chosen ?? list.find(({ isDefault }) => num(isDefault) === 1) ?? list[0]
  })
  const place = computed(() => {
    if (region.value) return { text: placeName(region.value.map(({ name }) => name)), code: region.value.at(-1)?.code }
    if (!address.value) return undefined
    const { districtCode, cityCode } = address.value
    return { text: addressText(address.value), code: String((num(districtCode) ? districtCode : cityCode) ?? '') }
  })

  /** Takes over an address that the member has chosen on another page. The region, chosen before that, is dropped. */
  function readChosen() {
    const newest = getStorage<MallAddress['addressId']>('addressId')
    if (addresses.value && newest !== addressId.value) region.value = undefined
    addressId.value = newest
  }
  onReturn(() => {
    readChosen()
    // If the chosen address isn't in the list, the member may have added it on another page.
    const isListed = ({ addressId: id }: MallAddress) => String(id) === String(addressId.value)
    if (!region.value && addressId.value && addresses.value?.some(isListed) === false) void loadAddresses()
  })

  const newestList = latest()
  async function loadAddresses() {
    const estimated = region.value
    const findAddresses = async () => ((await isMallMember()) ? toldAnswer(await getMallAddresses()) : {})
    function take({ state, data }: Awaited<ReturnType<typeof findAddresses>>) {
      const list = state === 200 ? listOf(data) : []
      readChosen()
      addresses.value = list
      if (list.length && region.value === estimated) region.value = undefined
    }
    // Until the newest answer comes, answers to earlier requests are used: an older list is better than none.
    await newestList(findAddresses(), take, () => true).catch(console.error)
    isAsked.value = true
  }

  const fee = ref<number>()
  const isServed = ref(true)
  /** Whether a tip says that the place isn't served. The member can close it. */
  const showsTip = ref(false)
  const saving = ref<number>()
  const [newestFee, newestSaving] = [latest(), latest()]

  /** Reads the mall's answer about the freight. Without one, assumes that the product can be sent to the place. */
  function readFee({ state, data, msg }: Awaited<ReturnType<typeof getFreight>> = {}) {
    const wasServed = isServed.value
    isServed.value = state !== NO_DELIVERY
    if (isServed.value || wasServed) showsTip.value = !isServed.value
    fee.value = state === 200 && hasValue(data) ? num(data) : undefined
    if (isServed.value && state !== 200) toast(msg)
  }

  const askFee = (productId: ShownProduct['id'], count: number, cityCode?: string) =>
    newestFee(getFreight({ productId, num: count, cityCode }).then(toldAnswer), readFee).catch(() => readFee())

  const askSaving = (productId: string | number, count: number, cityCode: string) =>
    newestSaving(getSaveAmount(cityCode, productId, count), ({ totalAmount }) => (saving.value = num(totalAmount)))

  watch(
    [
      () => product()?.id,
      number,
      () => place.value?.code,
      () => addresses.value,
      () => product()?.superPrice,
      () => region.value,
      choices,
    ],
    ([productId, count, cityCode, isKnown, superPrice], [formerId, , formerCode]) => {
      if (productId !== formerId || cityCode !== formerCode) readFee()
      if (!productId || !(isKnown || cityCode)) return
      if (cityCode || !mall.hasLogin) void askFee(productId, count, cityCode)
      else fee.value = 0
      if (cityCode && superPrice) void askSaving(productId, count, cityCode)
      else saving.value = 0
    },
  )

  // The next member must not see these addresses.
  watch(
    () => mall.userInfo.memberId,
    () => (addresses.value = undefined),
  )

  function chooseAddress(chosen: MallAddress) {
    choices.value++
    region.value = undefined
    addressId.value = chosen.addressId
    setStorage('addressId', chosen.addressId)
  }

  return { addresses, isAsked, address, region, place, fee, isServed, showsTip, saving, loadAddresses, chooseAddress }
}
