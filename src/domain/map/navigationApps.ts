/*
 * Offers a choice of map apps and opens the place in the chosen one through a link with that app's
 * own scheme. If the link can't be opened, the member is asked whether to use the app's web page
 * instead. Each entry of `apps` builds both addresses from the same `Place`.
 */
import { actionSheet, confirm } from '@/platform/feedback'
import { openOutside } from '@/platform/outside'
import { device } from '@/platform/systemInfo'
import { takePass } from '@/runtime'
import { navigationPages } from '@/settings'
import type { Place } from '@/types'

interface NavigationApp {
  name: string
  link: (place: Place, android: boolean) => string
  page: (place: Place) => string
}

/**
 * Encodes the values but not the keys, so a place name that contains '&' can't split the query.
 */
const query = (values: Record<string, string | number>) =>
  Object.entries(values)
    .map(([key, value]) => `${key}=${encodeURIComponent(value)}`)
    .join('&')

const apps: NavigationApp[] = [
  {
    name: '高德地图',
    link: ({ name, lat, lng }, android) =>
      `${android ? 'androidamap' : 'iosamap'}://viewMap?${query({
        sourceApplication: android ? 'appname' : 'applicationName',
        poiname: name,
        lat,
        lon: lng,
        dev: 0,
      })}`,
    // Longitude comes first here, but latitude comes first in the `location` of the other app.
    page: ({ name, lat, lng }) =>
      `${navigationPages.amap}/marker?${query({ position: `${lng},${lat}`, name, src: 'mypage', coordinate: 'gaode' })}`,
  },
  {
    name: '百度地图',
    link: ({ name, lat, lng }, android) =>
      `baidumap://map/marker?${query({
        location: `${lat},${lng}`,
        title: name,
        content: name,
        src: `${android ? 'andr' : 'ios'}.baidu.openAPIdemo`,
        coord_type: 'gcj02',
      })}`,
    page: ({ name, lat, lng }) =>
      `${navigationPages.baidu}/marker?${query({
        location: `${lat},${lng}`,
        title: name,
        content: name,
        output: 'html',
        src: 'webapp.baidu.openAPIdemo',
        coord_type: 'gcj02',
      })}`,
  },
]

/** Lets the member choose an app that leads the way to a place. */
export async function openNavigation(place: Place): Promise<void> {
  const pass = takePass()
  const chosen = await actionSheet(
    apps.map(app => app.name),
    '选择地图应用',
  )
  // Compares with undefined because 0, the index of the first app, is a valid choice.
  if (chosen === undefined) return
  const { name, link, page } = apps[chosen]!
  try {
    await openOutside(link(place, device().platform === 'android'))
  } catch {
    const text = `检测到您本机暂未安装${name}应用，是否要选择使用浏览器打开？`
    // This runs outside the `try`, so a failure to open the web page rejects `openNavigation`.
    if (await confirm({ title: '提示', text }, pass)) await openOutside(page(place))
  }
}
