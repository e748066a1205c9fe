import { watch } from 'vue'
import { saveBehavior } from '@/api/mallApi'
import { getStorage, setStorage } from '@/platform/storage'
import { useMallStore } from '@/store'
import type { Data } from '@/types'
import { base64Encode } from '@/utils/text'
import { num } from '@/utils/values'

const COMMON = 'zqfStatCommonProperty'
const DEBUG = 'zqfStatShowDebug'

interface StatEvent {
  behaviorType: 'spv' | 'gpv' | 'cart' | 'fav' | 'fol' | 'buy' | 'payApply' | 'returnApply'
  [property: string]: unknown
}

const commonProperties = () => getStorage<Data>(COMMON) ?? {}

const updateStatCommonProperty = (properties: Data): void =>
  setStorage(COMMON, { ...commonProperties(), ...properties })

function getUUID(): string {
  const hex = Math.random().toString(16).replace('.', '')
  const decimal = String(Math.random() * 31_242)
    .replace('.', '')
    .slice(0, 8)
  return [Date.now(), Math.floor(Math.random() * 10_000_000), hex, decimal].join('-')
}

/** Adds two ids to every event: that of this installation, and that of the member who is logged in to the mall. */
export async function initStat(debug = false): Promise<void> {
  setStorage(DEBUG, debug)
  updateStatCommonProperty({ uuid: commonProperties().uuid || getUUID() })
  watch(
    () => useMallStore().userInfo.memberId,
    memberId => updateStatCommonProperty({ memberId: num(memberId) }),
    { flush: 'sync' },
  )
}

/** Reports what a member does in the mall. An event that can't be sent is lost. */
export function zqfStatEvent(event: StatEvent): void {
  const record = { ...commonProperties(), ...event }
  if (getStorage(DEBUG)) console.info('统计传输数据: ', record)
  saveBehavior({ u: base64Encode(JSON.stringify(record)) }).catch(() => {})
}
