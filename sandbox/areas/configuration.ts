import { defaultSystemConfig } from '@/domain/configuration/defaultSystemConfig'
import { appVersion } from '@/settings'
import { action, lz, plain, state } from '../kit'

const { config } = defaultSystemConfig
export const systemConfig = state(() => ({
  ...defaultSystemConfig,
  config: {
    ...config,
    settings: {
      ...config?.settings,
      virtualName: '积分',
      customerServiceHours: '08:00-22:00',
      chargeMembership: true,
    },
  },
}))

action('closeMall', 'Close the mall', () => {
  Object.assign(systemConfig.config.settings, { mallSwitch: '0' })
})

const installed = Number(appVersion.replaceAll('.', ''))

const version = state(() => ({
  model: 2,
  versionCode: installed,
  versionNumber: appVersion,
  content: '1. 服务区详情可查看实时充电桩\n2. 路线规划更快，沿途服务区一目了然\n3. 修复已知问题',
  url: '/outside/market',
}))

const offer = (model: 1 | 2) => (changes: object) =>
  void Object.assign(version, {
    model,
    versionCode: installed + 1,
    versionNumber: appVersion.replace(/\d+$/, last => `${Number(last) + 1}`),
    ...changes,
  })

action('offerVersion', 'Offer a newer version', offer(2))
action('forceVersion', 'Force a newer version', offer(1))

lz({
  '/do/homePage/getSystemConfig': () => systemConfig,
  '/do/common/getNewestVersion': ({ origin }) => ({ ...version, url: origin + version.url }),
})

plain({ '/config/config.json': () => ({ name: '途憩', version: appVersion }) })
