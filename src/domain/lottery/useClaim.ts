import { ref, type Ref } from 'vue'
import { addLuckDrawShippingAddressApi } from '@/api/appApi'
import { tellFailure, toast } from '@/platform/feedback'
import { useBusy } from '@/runtime'
import type { LotteryAward, ShippingAddress } from '@/types'
import { verificationPhone } from '@/utils/checks'

function missing({ sname, phone, address }: ShippingAddress): string | undefined {
  if (!sname) return '请输入收货人名称'
  if (!phone) return '请输入联系号码'
  if (!verificationPhone(phone)) return '请输入正确的手机号码'
  if (!address) return '请输入详细地址'
}

export const blankAddress = (): ShippingAddress => ({ sname: '', phone: '', address: '' })

interface Claim {
  address?: Ref<ShippingAddress>
  /** The winner's name and identity card as JSON. `false` if missing or not uploaded, undefined if not asked for. */
  identify?: () => Promise<string | undefined | false>
  saved: () => unknown
}

/** Tells the back end to which address a prize goes. */
export function useClaim(award: () => LotteryAward, { address = ref(blankAddress()), identify, saved }: Claim) {
  const { busy, run: submit } = useBusy(async () => {
    const information = await identify?.()
    if (information === false) return
    const lack = missing(address.value)
    if (lack) return toast(lack)
    const { recordid, itemid, prizeid } = award()
    try {
      // `missing` has found name, phone and address filled.
      const sent = {
        ...(address.value as Required<ShippingAddress>),
        recordid,
        prizeid: itemid || prizeid,
        information,
      }
      toast((await addLuckDrawShippingAddressApi(sent)).msg)
    } catch (failure) {
      return tellFailure(failure)
    }
    await saved()
  })

  return { address, busy, submit }
}
