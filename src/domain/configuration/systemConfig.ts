import { getSystemConfigApi } from '@/api/lzApi'
import { getStorage, setStorage } from '@/platform/storage'
import { setStore, useRootStore } from '@/store'
import type { ConfigPart, SystemConfig } from '@/types'
import { defaultSystemConfig } from './defaultSystemConfig'

const CACHE = 'systemConfigCache'
const TIMEOUT = 10_000

function getLocalSystemConfig(): SystemConfig {
  const cached = getStorage<SystemConfig>(CACHE)
  return cached?.config || cached?.center ? cached : defaultSystemConfig
}

export function applySystemConfig(record: SystemConfig): ConfigPart {
  const config = record.config ?? record
  const center = record.center ?? {}
  const store = useRootStore()
  setStore('vuex_config', config)
  setStore('vuex_pages', config.pages ?? {})
  setStore('vuex_pic', config.pic ?? {})
  setStore('vuex_settings', { ...config.settings })
  setStore('vuex_paySettings', config.paySettings ?? {})
  setStore('vuex_isv', config.isv?.h5 ?? 0)
  setStore('vuex_tabbar', config.tabbar?.h5 ?? store.vuex_tabbar)
  setStore('vuex_theme', config.theme?.h5 ?? store.vuex_theme)
  setStore('vuex_appid', { appid: center.wechatmp_appid, isv: center.wechatmp_isv_appid })
  return config
}

async function fetchSystemConfigRemote(attempts = 2): Promise<void> {
  try {
    const { data = {} } = await getSystemConfigApi({}, { timeout: TIMEOUT })
    try {
      applySystemConfig(data)
      setStorage(CACHE, data)
    } catch (error) {
      console.error('[mixin_getConfig] 后台配置解析失败:', error, data)
    }
  } catch (error) {
    if (attempts > 1) return fetchSystemConfigRemote(attempts - 1)
    console.warn('[mixin_getConfig] 后台刷新配置失败:', error)
  }
}

/** Applies the last known configuration at once; the present one follows in the background. */
export function loadSystemConfig({ fetchRemote = true } = {}): ConfigPart {
  const config = applySystemConfig(getLocalSystemConfig())
  if (fetchRemote) void fetchSystemConfigRemote()
  return config
}
