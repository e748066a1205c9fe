import { hasFacility } from '@/domain/serviceArea'
import type { ServiceAreaFlag, ServiceAreaRecord } from '@/types'

const facility = <Type extends number | ''>(name: string, type: Type, icon: string, ...flags: ServiceAreaFlag[]) => ({
  name,
  type,
  icon: `home/map/${icon}.png`,
  activeIcon: `home/map/${icon.repeat(2)}.png`,
  markerIcon: `home/map/${icon.repeat(3)}.png`,
  flags,
})

/** An item shows the service areas with one of its `flags`, or all if it has none. The last shows a brand's stores. */
export const sidebarList = [
  facility('服务区', '', '1'),
  facility('司机之家', 4, '3', 'isDriverHome'),
  facility('淋浴间', 8, '2', 'isShowerRoom', 'isDriverShower'),
  facility('母婴室', 5, '4', 'isNurseryRoom'),
  facility('充电', 3, '5', 'isChargeStation'),
  {
    name: '品牌',
    type: 99 as const,
    icon: 'map/brandActive.png',
    activeIcon: 'map/brandIcon.png',
    markerIcon: 'map/brandIcon.png',
    flags: [],
  },
]

export type SidebarType = (typeof sidebarList)[number]['type']

export const sidebarItem = (type: SidebarType) => sidebarList.find(({ type: own }) => own === type)!

/** The areas that an item of the sidebar shows. */
export function areasWith(areas: ServiceAreaRecord[], type: SidebarType): ServiceAreaRecord[] {
  const { flags } = sidebarItem(type)
  return flags.length ? areas.filter(area => hasFacility(area, ...flags)) : areas
}
