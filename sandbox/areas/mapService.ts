/*
 * Answers the map requests under `/mapservice/` and the tile requests under `/tiles/` from the
 * network modules. A position comes in as a text, is parsed by `read`, compared with towns,
 * service areas or roads by distance, and goes out again through `written`. The lists of named
 * places are built once at load, whereas routes and weather are worked out for each request.
 * Search, naming and routing share these lists and the one position in the desert, which is there
 * to be found but not reached.
 */
import dayjs from 'dayjs'
import type { DrivingRoutes, InputTip, Position, Regeo, Sent, Weather } from '@/types'
import { folder, onPath, svg } from '../kit'
import { dice } from '../network/dice'
import { kilometres } from '../network/geometry'
import { outline } from '../network/outline'
import { towns } from '../network/roads'
import { routesBetween, type Way } from '../network/routes'
import { areas } from '../network/serviceAreas'
import { stores } from '../network/stores'
import { tile } from '../network/tiles'

/** Positions are texts here: longitude, a comma, latitude. */
function read(location: string): Position {
  // An empty text reads as 0,0, since `Number('')` is 0 and the absent second half takes its
  // default. '81.5,43.2' gives lat 43.2 and lng 81.5.
  const [lng = 0, lat = 0] = location.split(',').map(Number)
  return { lat, lng }
}
/**
 * Longitude goes first, the reverse of the field order in `Position`. Swapping them would break
 * `read`, which expects the same order.
 */
const written = ({ lat, lng }: Position) => `${lng.toFixed(6)},${lat.toFixed(6)}`

/**
 * The list must not be empty, because `reduce` has no starting value here. With equal distances
 * the earlier place stays, as the comparison is strict.
 */
const closest = <Place extends Position>(places: Place[], to: Position) =>
  places.reduce((best, place) => (kilometres(place, to) < kilometres(best, to) ? place : best))

/**
 * Areas without a position are dropped, so every entry can be measured. The position is spread
 * into the entry itself because `closest` takes places that are positions.
 */
const areaPlaces = areas.flatMap(({ position, site }) =>
  position ? [{ ...position, name: `${site.name}服务区`, site }] : [],
)

/**
 * The nearest service area gives the name if it is less than 2 km away; otherwise the name is made
 * from the nearest town. City and district come from the town in both cases.
 */
function placeAt(location: string): Regeo {
  const position = read(location)
  const town = closest(towns, position)
  const area = closest(areaPlaces, position)
  return {
    name: kilometres(area, position) < 2 ? area.name : `${town.district}${town.rank > 2 ? '人民广场' : town.name}`,
    addressComponent: { province: '新疆维吾尔自治区', city: town.city, district: town.district },
  }
}

/**
 * The order decides what a search shows: towns, then service areas, then stores, and the handler
 * cuts the matches after ten. Towns of rank 0 are left out.
 */
const tips: InputTip[] = [
  ...towns
    .filter(({ rank }) => rank)
    .map(town => ({ name: town.name, district: town.city, address: town.district, location: written(town) })),
  ...areaPlaces.map(({ name, site, ...position }) => ({
    name,
    district: site.town.city + site.town.district,
    address: `${site.road.code}${site.road.name}`,
    location: written(position),
  })),
  ...stores.flatMap(({ record, area: { position, site } }) =>
    position
      ? [
          {
            name: record.storeName,
            district: site.town.city,
            address: `${site.name}服务区`,
            location: written(position),
          },
        ]
      : [],
  ),
]

/** Values of `strategy`: only the shortest way, or only one by motorway. With any other value, all ways are sent. */
const [SHORTEST, MOTORWAYS] = [2, 5]

/**
 * Relies on the order of `routesBetween`: the shortest way last and the one by motorway just
 * before it. Of three ways, strategy 2 keeps the third and strategy 5 the second. If there is only
 * one way, strategy 5 leaves none.
 */
function chosen(ways: Way[], strategy: number): Way[] {
  if (strategy === SHORTEST) return ways.slice(-1)
  if (strategy === MOTORWAYS) return ways.slice(0, -1).slice(-1)
  return ways
}

/** In the middle of the desert, where no road leads. */
const wilderness = {
  name: '塔克拉玛干沙漠腹地',
  district: '和田地区',
  address: '民丰县',
  location: '83.200000,38.900000',
}

/**
 * The strategy must already be a number, because `chosen` compares it strictly.
 */
function routes(origin: string, destination: string, strategy: number): Sent<DrivingRoutes> {
  // An end within 1 km of the desert position gives an empty list of paths, not an error.
  if ([origin, destination].some(end => kilometres(read(end), read(wilderness.location)) < 1)) return { paths: [] }
  const ways = chosen(routesBetween(read(origin), read(destination)), strategy)
  const paths = ways.map(({ line, length, speed }) => {
    const points = line.map(written)
    // Each step holds up to 41 points and begins with the last point of the step before, so the
    // drawn line has no gaps. 100 points make three steps: 0 to 40, 40 to 80 and 80 to 99.
    const steps = Array.from({ length: Math.ceil((points.length - 1) / 40) }, (_, step) => ({
      polyline: points.slice(step * 40, step * 40 + 41).join(';'),
    }))
    // Metres and seconds, both as texts: 120 km at 80 km/h become '120000' and '5400'.
    return {
      distance: String(Math.round(length * 1000)),
      duration: String(Math.round((length / speed) * 3600)),
      steps,
    }
  })
  return { paths }
}

/** How warm it usually is around Ürümqi, from January to December. */
const temperatures = [-9, -6, 3, 16, 22, 27, 29, 28, 22, 12, 1, -7]

function weatherIn(city: string): Sent<Weather> {
  // The text holds only the city and the day, so it is the same for all requests for a city on one
  // day.
  const draw = dice(`${city} ${dayjs().format('YYYY-MM-DD')}`)
  // `month()` counts from 0, which fits the list: January takes index 0, -9 degrees, before the
  // draw shifts it.
  const temperature = temperatures[dayjs().month()]! + draw.between(-3, 3)
  // Clear sky is listed twice to make it likelier. The last entry follows the temperature: rain
  // above 2 degrees, snow at 2 or below.
  return {
    weather: { data: draw.pick(['晴', '晴', '多云', '阴', temperature > 2 ? '小雨' : '小雪']) },
    temperature: { data: String(temperature) },
  }
}

onPath('/mapservice/regeo', ({ data: { location = '' } }) => [placeAt(location)])

// An empty keyword has to be caught, since every name includes the empty text. The desert is put
// last, so ten earlier matches push it out.
onPath('/mapservice/inputtips', ({ data: { keywords = '' } }) => ({
  tips: keywords ? [...tips, wilderness].filter(({ name }) => name?.includes(keywords)).slice(0, 10) : [],
}))

onPath('/mapservice/driving', ({ data: { origin = '', destination = '', strategy = 0 } }) =>
  routes(origin, destination, Number(strategy)),
)

onPath('/mapservice/district', () => ({ boundaries: [outline.join(';')] }))

onPath('/mapservice/weather', ({ data: { city = '' } }) => weatherIn(city))

folder('/tiles/', name => {
  // A name such as '7/93/45.svg' gives zoom, column and row. Any other name leaves all three
  // undefined, and no tile is drawn.
  const [, z, x, y] = /^(\d+)\/(\d+)\/(\d+)\.svg$/.exec(name) ?? []
  // The parts are still texts here, so '0' counts as present and tile 0/0/0 is drawn.
  return z && x && y ? svg(tile(Number(z), Number(x), Number(y))) : undefined
})
