import { useTimeoutFn } from '@vueuse/core'
import { ref } from 'vue'
import { getLocation, locationParse } from '@/domain/location'
import { confirm } from '@/platform/feedback'
import { openSettings } from '@/platform/outside'
import { locationAuthorization } from '@/platform/position'
import { getStorage, setStorage } from '@/platform/storage'
import { onLoad, onShow } from '@/runtime'
import { defaultPlace } from '@/settings'
import { setStore, useRootStore } from '@/store'

const ASKED = 'homeLocationAsked'
const LIMIT = 30_000

/** The city that the member is in: at first the one found last time. */
export function useCity() {
  const store = useRootStore()
  const cityName = ref(store.vuex_home_location.cityName || store.vuex_location.cityName || defaultPlace.city)
  let visitsSettings = false

  async function refreshLocation(userAction = false, requestSystem = false) {
    try {
      const position = await getLocation(userAction, { duration: LIMIT, userAction, requestSystem })
      const { cityName: found } = await locationParse(position.lng, position.lat)
      if (!found) return
      cityName.value = found
      const record = { ...store.vuex_location, ...position, cityName: found }
      setStore('vuex_location', record)
      setStore('vuex_home_location', record)
    } catch (error) {
      console.warn('定位失败，城市保持不变:', error)
    }
  }

  async function askOnce() {
    const agreed = await confirm({
      title: '获取定位信息',
      text: '需要获取您的位置信息，用于展示当前城市和附近服务',
      confirmText: '允许',
      cancelText: '暂不',
    })
    setStorage(ASKED, 1)
    if (agreed) await refreshLocation(true, true)
  }
  const firstQuestion = useTimeoutFn(askOnce, 400, { immediate: false })

  onLoad(async () => {
    if ((await locationAuthorization()) === 'authorized') await refreshLocation()
    else if (!getStorage(ASKED)) firstQuestion.start()
  })

  onShow(async () => {
    if (!visitsSettings) return
    visitsSettings = false
    if ((await locationAuthorization()) === 'authorized') await refreshLocation(true)
  })

  async function onTapCity() {
    if ((await locationAuthorization()) !== 'denied') return refreshLocation(true)
    visitsSettings = await confirm({
      title: '获取定位',
      text: '开启位置权限后可更新当前城市和附近服务',
      confirmText: '去设置',
      cancelText: '取消',
    })
    if (visitsSettings) openSettings().catch(console.error)
  }

  return { cityName, onTapCity }
}
