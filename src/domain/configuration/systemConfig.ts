import { getSystemConfigApi } from '@/api/lzApi'
import { getStorage, setStorage } from '@/platform/storage'
import { setStore, useRootStore } from '@/store'
import type { SystemConfig } from '@/types'
import { fitting } from '@/utils/fitting'
import { isRecord } from '@/utils/values'
import { defaultSystemConfig } from './defaultSystemConfig'
import { shape } from './shape'

const CACHE = 'systemConfigCache'
const TIMEOUT = 10_000

/** Puts a configuration into the store, without the fields that have the wrong type. */
function applySystemConfig(record: SystemConfig): void {
  const config = fitting(record.config ?? record, shape) ?? {}
  const center = fitting(record.center, { wechatmp_appid: '', wechatmp_isv_appid: '' })
  const root = useRootStore()
  // A switch that is off may come as the text "0", which JavaScript would take for true.
  const settings = Object.entries(config.settings ?? {}).map(([name, value]) => [name, value === '0' ? 0 : value])
  config.settings = Object.fromEntries(settings)
  const colours = Object.entries(config.theme?.h5 ?? {}).filter(([, colour]) => colour)
  setStore('vuex_config', config)
  setStore('vuex_pages', config.pages ?? {})
  setStore('vuex_pic', config.pic ?? {})
  setStore('vuex_settings', { ...config.settings })
  setStore('vuex_paySettings', config.paySettings ?? {})
  setStore('vuex_isv', config.isv?.h5 ?? 0)
  setStore('vuex_tabbar', config.tabbar?.h5?.length ? config.tabbar.h5 : root.vuex_tabbar)
  setStore('vuex_theme', { ...root.vuex_theme, ...Object.fromEntries(colours) })
  setStore('vuex_appid', { appid: center?.wechatmp_appid, isv: center?.wechatmp_isv_appid })
}

async function fetchSystemConfigRemote(attempts = 2): Promise<void> {
  try {
    const { data } = await getSystemConfigApi({}, { timeout: TIMEOUT })
    try {
      const record = isRecord(data) ? data : {}
      applySystemConfig(record)
      setStorage(CACHE, record)
    } catch (error) {
      console.error('[mixin_getConfig] 后台配置解析失败:', error, data)
    }
  } catch (error) {
    if (attempts > 1) return fetchSystemConfigRemote(attempts - 1)
    console.warn('[mixin_getConfig] 后台刷新配置失败:', error)
  }
}

/** Applies the cached configuration at once, and fetches the current one in the background. */
export function loadSystemConfig(): void {
  // The built-in configuration comes first, since the cached one may lack tabs and colours.
  applySystemConfig(defaultSystemConfig)
  const cached = getStorage<SystemConfig>(CACHE)
  if (isRecord(cached?.config) || isRecord(cached?.center)) applySystemConfig(cached)
  void fetchSystemConfigRemote()
}
