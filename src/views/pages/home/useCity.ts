import { useTimeoutFn } from '@vueuse/core'
import { ref, watch } from 'vue'
// Not from the index of `domain/location`, which would also load the lists of nearby places. Home needs them later.
import { getLocation, hasFix } from '@/domain/location/getLocation'
import { locationParse } from '@/domain/location/place'
import { confirm } from '@/platform/feedback'
import { openSettings } from '@/platform/outside'
import { locationAuthorization } from '@/platform/position'
import { getStorage, setStorage } from '@/platform/storage'
import { onHide, onShow, takePass, useBusy, usePage } from '@/runtime'
import { defaultPlace } from '@/settings'
import { setStore, useRootStore } from '@/store'
import type { LocationRecord } from '@/types'
import { latest } from '@/utils/latest'
import { nextPaint } from '@/utils/time'

const ASKED = 'homeLocationAsked'
const LIMIT = 30_000

/** The city that the member is in: at first the one found last time. */
export function useCity() {
  const page = usePage()
  const root = useRootStore()
  const cityName = ref(root.vuex_home_location.cityName || root.vuex_location.cityName || defaultPlace.city)
  const newest = latest()
  let visitsSettings = false
  let hasLooked = false

  const nameCity = ({ lng, lat }: LocationRecord) =>
    newest(locationParse(lng, lat), ({ cityName: found }) => {
      if (!found) return
      cityName.value = found
      const record = { ...root.vuex_location, cityName: found }
      setStore('vuex_location', record)
      setStore('vuex_home_location', record)
    }).catch(error => console.warn('城市保持不变:', error))

  // Looks up the city of each new position, whichever page has found the position.
  watch(
    () => root.vuex_location,
    position => hasFix() && !position.cityName && nameCity(position),
    { immediate: true },
  )

  async function refreshLocation(userAction = false, requestSystem = false) {
    hasLooked = true
    try {
      const position = await getLocation(userAction, { duration: LIMIT, userAction, requestSystem })
      if (!hasFix()) await nameCity(position)
    } catch (error) {
      console.warn('定位失败，城市保持不变:', error)
    }
  }

  /** The question shows only while this page is in view. A member who opens another page first is asked next time. */
  const isInView = () => page.state.visible
  const { run: askOnce } = useBusy(async () => {
    const question = {
      title: '获取定位信息',
      text: '需要获取您的位置信息，用于展示当前城市和附近服务',
      confirmText: '允许',
      cancelText: '暂不',
    }
    const agreed = await confirm(question, isInView)
    if (agreed || isInView()) setStorage(ASKED, 1)
    if (agreed) await refreshLocation(true, true)
  })
  const firstQuestion = useTimeoutFn(askOnce, 400, { immediate: false })

  onShow(async () => {
    const wereInSettings = visitsSettings
    visitsSettings = false
    await nextPaint()
    if ((await locationAuthorization()) !== 'authorized') {
      if (!getStorage(ASKED) && page.state.visible) firstQuestion.start()
    } else if (wereInSettings || !hasLooked) await refreshLocation(wereInSettings)
  })
  onHide(firstQuestion.stop)

  async function onTapCity() {
    const pass = takePass()
    if ((await locationAuthorization()) !== 'denied') {
      await refreshLocation(true)
      // Reloads the lists of nearby places. At a new position, they reload by themselves only at the top of the page.
      if (page.scrollTop > 0) page.run('pullDownRefresh')
      return
    }
    const text = '开启位置权限后可更新当前城市和附近服务'
    visitsSettings = await confirm({ title: '获取定位', text, confirmText: '去设置' }, pass)
    if (visitsSettings) openSettings().catch(console.error)
  }

  return { cityName, onTapCity }
}
