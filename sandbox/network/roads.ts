/*
 * Lays out the motorways and the sites of service areas along them. `build` reads the stops of a
 * plan, bends a line through its towns and spreads the marked names evenly between each pair of
 * them. The resulting order of `sites` matters elsewhere: ids and codes of service areas come from
 * the position in that list, so a new stop in the middle shifts all later ones.
 */
import type { Position } from '@/types'
import { bend, heading, kilometres } from './geometry'

/** Longitude, latitude, city, district, and how important it is on a map: 0 is a bend without a name. */
const table: Record<string, [number, number, string, string, number]> = {
  乌鲁木齐: [87.617, 43.826, '乌鲁木齐市', '天山区', 4],
  达坂城: [88.31, 43.36, '乌鲁木齐市', '达坂城区', 1],
  吐鲁番: [89.19, 42.98, '吐鲁番市', '高昌区', 3],
  鄯善: [90.21, 42.88, '吐鲁番市', '鄯善县', 2],
  托克逊: [88.65, 42.79, '吐鲁番市', '托克逊县', 1],
  哈密: [93.51, 42.83, '哈密市', '伊州区', 3],
  星星峡: [95.1, 41.8, '哈密市', '伊州区', 1],
  巴里坤: [93.01, 43.6, '哈密市', '巴里坤县', 1],
  淖毛湖: [94.98, 43.76, '哈密市', '伊吾县', 1],
  昌吉: [87.3, 44.01, '昌吉回族自治州', '昌吉市', 2],
  阜康: [87.98, 44.15, '昌吉回族自治州', '阜康市', 2],
  奇台: [89.59, 44.02, '昌吉回族自治州', '奇台县', 2],
  木垒: [90.28, 43.84, '昌吉回族自治州', '木垒县', 1],
  五家渠: [87.54, 44.17, '五家渠市', '人民路街道', 2],
  沙漠腹地: [88.35, 45.05, '昌吉回族自治州', '吉木萨尔县', 0],
  石河子: [86.04, 44.31, '石河子市', '新城街道', 2],
  奎屯: [84.9, 44.43, '伊犁哈萨克自治州', '奎屯市', 3],
  精河: [82.89, 44.6, '博尔塔拉蒙古自治州', '精河县', 2],
  松树头: [81.13, 44.48, '博尔塔拉蒙古自治州', '博乐市', 0],
  霍尔果斯: [80.41, 44.21, '伊犁哈萨克自治州', '霍尔果斯市', 3],
  克拉玛依: [84.87, 45.59, '克拉玛依市', '克拉玛依区', 3],
  乌尔禾: [85.69, 46.09, '克拉玛依市', '乌尔禾区', 1],
  福海: [87.49, 47.11, '阿勒泰地区', '福海县', 1],
  北屯: [87.83, 47.35, '北屯市', '北屯镇', 2],
  阿勒泰: [88.14, 47.84, '阿勒泰地区', '阿勒泰市', 3],
  巴伦台: [86.3, 42.75, '巴音郭楞蒙古自治州', '和静县', 1],
  和静: [86.39, 42.32, '巴音郭楞蒙古自治州', '和静县', 1],
  和硕: [86.86, 42.27, '巴音郭楞蒙古自治州', '和硕县', 1],
  焉耆: [86.57, 42.06, '巴音郭楞蒙古自治州', '焉耆县', 1],
  库尔勒: [86.15, 41.76, '巴音郭楞蒙古自治州', '库尔勒市', 3],
  尉犁: [86.26, 41.34, '巴音郭楞蒙古自治州', '尉犁县', 2],
  轮台: [84.25, 41.78, '巴音郭楞蒙古自治州', '轮台县', 1],
  库车: [82.96, 41.72, '阿克苏地区', '库车市', 2],
  阿克苏: [80.26, 41.17, '阿克苏地区', '阿克苏市', 3],
  巴楚: [78.55, 39.79, '喀什地区', '巴楚县', 1],
  阿图什: [76.17, 39.72, '克孜勒苏柯尔克孜自治州', '阿图什市', 2],
  喀什: [75.99, 39.47, '喀什地区', '喀什市', 3],
  莎车: [77.24, 38.41, '喀什地区', '莎车县', 2],
  叶城: [77.42, 37.88, '喀什地区', '叶城县', 1],
  皮山: [78.28, 37.62, '和田地区', '皮山县', 1],
  和田: [79.92, 37.11, '和田地区', '和田市', 3],
}

/**
 * A point that roads run through. With `rank` 0 it only shapes the line, and from 3 upwards it can
 * serve as the city that a direction is named after.
 */
export interface Town extends Position {
  name: string
  city: string
  district: string
  rank: number
}

/**
 * The table gives the longitude first, while a `Position` has named fields, so the two are put in
 * their places here.
 */
export const towns: Town[] = Object.entries(table).map(([name, [lng, lat, city, district, rank]]) => ({
  name,
  lat,
  lng,
  city,
  district,
  rank,
}))

/** From town to town; "+" marks the service areas between them. `from` is the kilometre at which the road begins here. */
const plans = [
  {
    code: 'G30',
    name: '连霍高速',
    from: 2815,
    way:
      '星星峡 +骆驼圈子 +烟墩 哈密 +二堡 +三道岭 +了墩 +一碗泉 鄯善 +连木沁 +火焰山 吐鲁番 +小草湖 达坂城 +盐湖 +柴窝堡 ' +
      '乌鲁木齐 +三坪 昌吉 +榆树沟 +乐土驿 石河子 +沙湾 +安集海 奎屯 +高泉 +古尔图 +托托 精河 +大河沿子 +五台 松树头 ' +
      '+果子沟 +芦草沟 霍尔果斯',
  },
  {
    code: 'G7',
    name: '京新高速',
    from: 1920,
    way: '淖毛湖 +三塘湖 巴里坤 +大红柳峡 +大石头 木垒 +西吉尔 奇台 +老台 +三台 +滋泥泉子 阜康 +甘泉堡 乌鲁木齐',
  },
  {
    code: 'G3012',
    name: '吐和高速',
    from: 0,
    way:
      '吐鲁番 托克逊 +干沟 +库米什 和硕 +乌什塔拉 焉耆 +紫泥泉 库尔勒 +库尔楚 +阳霞 轮台 +二八台 +牙哈 库车 +羊塔克 ' +
      '+喀拉玉尔滚 阿克苏 +启浪 +一间房 巴楚 +西克尔 +格达良 阿图什 喀什 +依格孜牙 +克孜勒 莎车 +金胡杨 叶城 皮山 +藏桂 ' +
      '+桑珠 和田',
  },
  {
    code: 'G3014',
    name: '奎阿高速',
    from: 0,
    way: '奎屯 +共青城 +五五新镇 克拉玛依 +白碱滩 +百口泉 乌尔禾 +和什托洛盖 +吉力湖 福海 北屯 +喀拉玛盖 +切木尔切克 阿勒泰',
  },
  {
    code: 'S21',
    name: '阿乌高速',
    from: 0,
    way: '乌鲁木齐 +猛进 五家渠 +黄草湖 +东道海子 沙漠腹地 +克拉美丽 +恰库尔图 +喀拉通克 北屯',
  },
  {
    code: 'G0711',
    name: '乌尉高速',
    from: 0,
    way: '乌鲁木齐 +永丰 +后峡 巴伦台 +查汗努尔 和静 +乃门莫敦 +塔什店 库尔勒 +普惠 尉犁',
  },
]

/**
 * `line` runs from the first town of the plan to the last, which is the direction in which the
 * kilometres grow.
 */
export interface Road {
  code: string
  name: string
  line: Position[]
}

/**
 * A place on a road, shared by the areas on both of its sides. `position` is one of the points of
 * the line, and `heading` is in radians along it.
 */
export interface Site {
  name: string
  road: Road
  position: Position
  heading: number
  kilometre: number
  town: Town
  /** The cities behind and ahead. */
  cities: [string, string]
}

/**
 * Finds nothing for a name that isn't in `table`, despite the `!`. Each stop without "+" must
 * therefore be a key there, or `build` fails on the missing town.
 */
const townOf = (name: string) => towns.find(town => town.name === name)!

function build({ code, name, from, way }: (typeof plans)[number]) {
  // The sites refer to this object while its line is still empty. The line must be filled in
  // place, as below, for them to see it.
  const road: Road = { code, name, line: [] }
  const sites: Site[] = []
  const stops = way.split(' ')
  const route = stops.filter(stop => !stop.startsWith('+')).map(townOf)
  // The first town with a rank above 2, or the last town of the part if there is none. For 三塘湖
  // that gives 淖毛湖 behind and 乌鲁木齐 ahead, past four smaller towns.
  const cityIn = (part: Town[]) => (part.find(town => town.rank > 2) ?? part.at(-1)!).name
  let kilometre = from

  route.slice(0, -1).forEach((town, index) => {
    const next = route[index + 1]!
    // At either end of the road a neighbour is missing, so the end town itself takes its place in
    // the curve.
    const points = bend(route[index - 1] ?? town, town, next, route[index + 2] ?? next)
    // `indexOf` finds the first occurrence, so a town may stand only once in a plan. Two adjacent
    // towns give no names and thus no sites.
    const names = stops.slice(stops.indexOf(town.name) + 1, stops.indexOf(next.name))
    const length = kilometres(town, next)
    names.forEach((site, place) => {
      // Two names lie at 1/3 and 2/3 of the stretch. As `bend` returns at least four points, up to
      // four names keep `at` between 1 and the last index, so that `points[at - 1]` exists.
      const share = (place + 1) / (names.length + 1)
      const at = Math.round(share * points.length)
      // A site exactly halfway belongs to the town behind. The part behind is reversed, so that
      // the search for a city starts at the nearest town.
      sites.push({
        name: site.slice(1),
        road,
        position: points[at]!,
        heading: heading(points[at - 1]!, points[at + 1] ?? next),
        kilometre: kilometre + share * length,
        town: share <= 0.5 ? town : next,
        cities: [cityIn(route.slice(0, index + 1).reverse()), cityIn(route.slice(index + 1))],
      })
    })
    // Added only after the sites of this stretch, which count from its beginning. On a stretch of
    // 90 km, two sites lie 30 and 60 km after that.
    kilometre += length
    // The points begin exactly at the town and stop short of the next one, so no point is doubled
    // where stretches meet. The last town of the road has to be added after the loop.
    road.line.push(...points)
  })
  road.line.push(route.at(-1)!)
  return { road, sites }
}

const built = plans.map(build)

export const roads = built.map(({ road }) => road)
export const sites = built.flatMap(part => part.sites)
