import { getMemberSettings } from '@/api/mallApi'
import { useMallStore } from '@/store'
import type { MallResponse, MallSetting, MemberConfig } from '@/types'
import { delay } from '@/utils/time'

const wanted = new Set<string>()
let batch: Promise<MemberConfig> | undefined

async function load(): Promise<MemberConfig> {
  await delay(300)
  const names = [...wanted]
  wanted.clear()
  batch = undefined
  const { state, data: settings } = await getMemberSettings({ str: names.join(',') }).catch(
    (): MallResponse<MallSetting[]> => ({}),
  )
  if (state !== 200 || !settings) return {}
  const config = Object.fromEntries(names.map((name, at) => [name, settings[at]?.imageUrl || settings[at]?.value]))
  Object.assign(useMallStore().memberConfig, config)
  return config
}

/** Loads settings for the mall's members, by the names of the settings. Calls within a moment share one request. */
export function useMemberConfig(names: string[]): Promise<MemberConfig> {
  for (const name of names) wanted.add(name)
  return (batch ??= load())
}
