/*
 * Generates 23 notices when the module loads, each tied to a service area whose name, road and
 * operator appear in its text. The areas must exist first, as they are drawn from the finished
 * list.
 */
import dayjs from 'dayjs'
import { hotline } from '@/settings'
import type { Sent, ServiceAreaNotice } from '@/types'
import { picture } from '../kit'
import { dice } from './dice'
import { type Area, areas } from './serviceAreas'

const subjects = [
  ['加油站升级改造公告', '加油站将进行设备升级，施工期间92#、95#汽油正常供应，柴油请前往对向服务区。'],
  ['新增超级充电桩', '新建成的480kW超级充电桩正式开放，最快十分钟即可补能300公里。'],
  ['冬季除雪保畅提示', '受寒潮影响，路面可能结冰，请减速慢行，保持车距，并留意可变情报板信息。'],
  ['假期免费热水与姜茶', '假期期间，服务台全天提供免费热水、姜茶和应急药品。'],
  ['司机之家开放预约', '司机之家提供淋浴、洗衣和休息舱，凭途憩会员码即可免费使用两小时。'],
] as const

export interface Notice {
  area: Area
  record: Sent<ServiceAreaNotice>
}

/**
 * Ids and dates fall together, so the list runs from the newest to the oldest: index 0 has id 900
 * and is 2 days old, index 1 has 899 and is 15 days old.
 */
export const notices = Array.from({ length: 23 }, (_, index): Notice => {
  const draw = dice(`notice ${index}`)
  // The notices 0, 6, 12 and 18 belong to the complete area, so it has at least four whatever is
  // drawn.
  const area = index % 6 ? draw.pick(areas) : areas.find(({ complete }) => complete)!
  const [subject, text] = subjects[index % subjects.length]!
  const { name, road } = area.site
  // Some fields are left out at fixed places: `createUser` at the indexes 3, 10 and 17, `content`
  // at 5, 13 and 21.
  return {
    area,
    record: {
      id: 900 - index,
      name: `${name}服务区${subject}`,
      createTime: dayjs()
        .subtract(index * 13 + 2, 'day')
        .format('YYYY-MM-DD 10:30:00'),
      createUser: index % 7 === 3 ? undefined : `${road.name}运营中心`,
      content:
        index % 8 === 5
          ? undefined
          : `<p>尊敬的司乘朋友：</p><p>${name}服务区${text}</p><p><img src="${picture('banner', subject)}" width="1200"></p>` +
            `<table border="1"><tr><th>时间</th><td>08:00-20:00</td></tr><tr><th>咨询电话</th><td>${hotline}</td></tr></table>` +
            `<p style="text-align:right">${road.name}运营中心</p>`,
    },
  }
})
