/*
 * Draws one square of a road map as SVG text, from fixed landscapes and the shared lists of towns,
 * roads and sites. A `Frame` turns positions and metres into pixels of that tile, and the drawing
 * functions ask it what is near enough to show; what isn't becomes an empty string. No tile knows
 * of its neighbours, so whatever crosses an edge is drawn in both, and choices must come out the
 * same in each. The zoom decides how much detail appears.
 */
import type { Position } from '@/types'
import { type Road, roads, type Site, sites, type Town, towns } from './roads'
import { areas } from './serviceAreas'

const SIZE = 256
const METRES_ROUND_THE_EARTH = 40_075_017

/**
 * Mostly pixels from the tile's top left corner, but the landscapes hold degrees in this shape,
 * longitude first.
 */
type Point = [x: number, y: number]

/** Longitude and latitude of the corners, and the colour. */
const landscapes: [string, ...Point[]][] = [
  ['#f5ead1', [77.5, 38.6], [80.5, 40.3], [84, 40.9], [87.6, 40.4], [89, 39.2], [86, 38.2], [82, 37.5], [78.6, 37.7]],
  ['#f5ead1', [84.9, 45.1], [86.4, 46], [88.9, 45.9], [90.4, 45], [89, 44.4], [86.8, 44.6]],
  ['#f5ead1', [90, 42.6], [93, 42.5], [95.4, 41.6], [93, 40.6], [89.6, 41.2]],
  ['#dfe6d4', [79.4, 41.7], [84, 42.4], [88, 42.9], [94.6, 42.9], [95, 43.4], [89, 43.8], [85.5, 44], [81.5, 44.1]],
  ['#dfe6d4', [85.8, 49.2], [88.4, 48.1], [90.6, 46.6], [92, 46.4], [91.4, 48.6], [88, 50]],
  ['#dfe6d4', [73, 39], [76.4, 37.8], [79.6, 36.7], [84, 36.6], [90, 37.6], [94, 37.4], [94, 34], [74, 34]],
  ['#b3d7ee', [86.72, 41.95], [86.95, 42.1], [87.35, 42.05], [87.4, 41.9], [87.05, 41.84]],
  ['#b3d7ee', [81.05, 44.56], [81.1, 44.68], [81.28, 44.69], [81.32, 44.56], [81.18, 44.51]],
  ['#b3d7ee', [82.6, 44.85], [82.85, 45.02], [83.15, 44.95], [83.05, 44.78]],
  ['#b3d7ee', [87.05, 47.2], [87.2, 47.38], [87.42, 47.34], [87.38, 47.17], [87.2, 47.1]],
]

/** By rank: from which zoom a town shows its name, how large, and how far it reaches. */
const townStyles = [
  { zoom: 99, font: 0, metres: 0 },
  { zoom: 8, font: 11, metres: 1800 },
  { zoom: 7, font: 12, metres: 3200 },
  { zoom: 5, font: 13, metres: 5200 },
  { zoom: 3, font: 15, metres: 11_000 },
]

/**
 * One decimal is enough for pixels and keeps the SVG short. It is too coarse for scale factors.
 */
const round = (value: number) => Math.round(value * 10) / 10

/** Where things lie on one tile. */
class Frame {
  /**
   * The width of the whole map in pixels, which doubles with each zoom: 2048 at zoom 3.
   */
  private readonly world: number

  constructor(
    readonly zoom: number,
    private readonly column: number,
    private readonly row: number,
  ) {
    this.world = SIZE * 2 ** zoom
  }

  /**
   * The Web Mercator projection. At zoom 1 the world is 512 pixels wide, so latitude 0 and
   * longitude 0 come to 256, 256 on the tile in column 0 and row 0. Results below 0 or above 256
   * are normal and mean that the point lies beside the tile.
   */
  at({ lat, lng }: Position): Point {
    const sine = Math.sin((lat * Math.PI) / 180)
    const north = 0.5 - Math.log((1 + sine) / (1 - sine)) / (4 * Math.PI)
    return [((lng + 180) / 360) * this.world - this.column * SIZE, north * this.world - this.row * SIZE]
  }

  /**
   * Mercator stretches distances away from the equator, so a length needs the latitude where it
   * lies: at 60 degrees it takes twice as many pixels as at the equator.
   */
  pixels(metres: number, { lat }: Position): number {
    return (metres * this.world) / METRES_ROUND_THE_EARTH / Math.cos((lat * Math.PI) / 180)
  }

  /**
   * Compares the box around the points with the tile, widened by `margin` pixels. A slanting line
   * may pass although it only goes by a corner, but one that touches the tile is never missed.
   * Without points the answer is false.
   */
  shows(points: Point[], margin: number): boolean {
    return [0, 1].every(axis => {
      const values = points.map(point => point[axis]!)
      return Math.max(...values) > -margin && Math.min(...values) < SIZE + margin
    })
  }
}

const written = ([x, y]: Point) => `${round(x)} ${round(y)}`
const between = (a: Point, b: Point): Point => [(a[0] + b[0]) / 2, (a[1] + b[1]) / 2]

/**
 * The corners are only control points: the outline runs from the middle of one side to the middle
 * of the next, which rounds it off. It starts between the last corner and the first, where the
 * final curve ends, so the shape closes without a seam.
 */
function landscape(frame: Frame, [colour, ...corners]: (typeof landscapes)[number]): string {
  const points = corners.map(([lng, lat]) => frame.at({ lng, lat }))
  if (!frame.shows(points, 0)) return ''
  const curves = points.map(
    (point, index) => `Q${written(point)} ${written(between(point, points[(index + 1) % points.length]!))}`,
  )
  return `<path fill="${colour}" d="M${written(between(points.at(-1)!, points[0]!))}${curves.join('')}"/>`
}

function text(words: string, [x, y]: Point, size: number, colour: string): string {
  return `<text x="${round(x)}" y="${round(y)}" font-size="${size}" fill="${colour}">${words}</text>`
}

function townGround(frame: Frame, town: Town): string {
  const [x, y] = frame.at(town)
  // Rank 0 has a reach of 0 metres, so the next line drops such places.
  const reach = frame.pixels(townStyles[town.rank]!.metres, town)
  if (reach < 1 || !frame.shows([[x, y]], reach * 2.4)) return ''
  const circle = (radius: number, colour: string) =>
    `<circle cx="${round(x)}" cy="${round(y)}" r="${round(radius)}" fill="${colour}"/>`
  // The gradient keeps its full colour up to 0.4 of this radius, which is 0.96 of the town's
  // reach, and fades out beyond the built-up circle.
  const fields = circle(reach * 2.4, 'url(#fields)')
  if (frame.zoom < 10) return fields
  return `${fields}${circle(reach, '#eceae6')}${streets(frame, town, reach)}`
}

/** A grid of streets, each as long as the town is wide there. */
function streets(frame: Frame, town: Town, reach: number): string {
  const centre = frame.at(town)
  const apart = frame.pixels(frame.zoom < 14 ? 1200 : 300, town)
  const turn = (town.lng * 7) % 0.6
  // A point in the turned grid: `length` runs along the street, `offset` sideways from the town's
  // centre.
  const along = (offset: number, length: number, angle: number): Point => [
    centre[0] + length * Math.cos(angle) - offset * Math.sin(angle),
    centre[1] + length * Math.sin(angle) + offset * Math.cos(angle),
  ]
  // Rounding down keeps the offsets within `reach`, so the square root below never gets a negative
  // number. A town of 11,000 metres with streets 1200 metres apart has a count of 9: 19 offsets,
  // and 38 streets in the two directions.
  const count = Math.floor(reach / apart)
  const lines = Array.from({ length: 2 * count + 1 }, (_, index) => (index - count) * apart).flatMap(offset => {
    const half = Math.sqrt(reach ** 2 - offset ** 2)
    return [turn, turn + Math.PI / 2].map(angle => [along(offset, -half, angle), along(offset, half, angle)])
  })
  const seen = lines.filter(line => frame.shows(line, 4))
  const width = frame.zoom < 14 ? 2 : Math.max(3, frame.pixels(14, town))
  return `<path stroke="#fff" stroke-width="${round(width)}" d="${seen.map(([a, b]) => `M${written(a!)}L${written(b!)}`).join('')}"/>`
}

function townName(frame: Frame, town: Town): string {
  const { zoom, font } = townStyles[town.rank]!
  const [x, y] = frame.at(town)
  // The margin lets a name whose anchor lies on the next tile reach into this one; otherwise it
  // would be cut off at the edge.
  if (frame.zoom < zoom || !frame.shows([[x, y]], 60)) return ''
  const size = font + Math.min(6, Math.max(0, frame.zoom - zoom))
  // The name stands below the town, where the app's own markers don't hide it.
  if (frame.zoom > 11) return text(town.name, [x, y + 30], size, '#3b4150')
  return (
    `<circle cx="${round(x)}" cy="${round(y)}" r="3" fill="#fff" stroke="#3b4150" stroke-width="1.5"/>` +
    text(town.name, [x, y + size + 6], size, '#3b4150')
  )
}

/** The parts of a road that touch the tile. */
function roadPath(frame: Frame, { line }: Road): string {
  const points = line.map(point => frame.at(point))
  let path = ''
  let joined = false
  // As the first point is sliced off, `points[index]` is the start of the stretch and `point` its
  // end. A new `M` is needed only after a stretch that was left out, or the line would run
  // straight across the gap.
  points.slice(1).forEach((point, index) => {
    const seen = frame.shows([points[index]!, point], 40)
    if (seen) path += `${joined ? '' : `M${written(points[index]!)}`}L${written(point)}`
    joined = seen
  })
  return path
}

function roadLines(frame: Frame): string {
  // The roads share one path, so that the dark edge of one doesn't cut across the surface of
  // another where they meet.
  const path = roads.map(road => roadPath(frame, road)).join('')
  if (!path) return ''
  // Far out, the line is wider than the real road so that it stays visible, up to 7 pixels; close
  // in, 32 metres to scale take over. The first town's latitude serves for the whole map, as a
  // width that varied would show steps between tiles.
  const width = Math.max(Math.min(1 + frame.zoom * 0.42, 7), frame.pixels(32, towns[0]!))
  const strokes: [string, number][] = [
    ['#e2913a', width + 1.6],
    ['#ffc774', width],
  ]
  if (frame.zoom > 12) strokes.push(['#fff6e4', width / 8])
  return strokes
    .map(([colour, size]) => `<path stroke="${colour}" stroke-width="${round(size)}" d="${path}"/>`)
    .join('')
}

/** The towns and service areas on the map, which the number of a road must not hide. */
const marksOn = ({ zoom }: Frame): Position[] => [
  ...towns.filter(({ rank }) => zoom >= townStyles[rank]!.zoom),
  ...(zoom > 8 ? sites.map(({ position }) => position) : []),
]

function roadNumbers(frame: Frame, { code, line }: Road): string {
  // Counts on points about 4 km apart to leave some 330 pixels between numbers. At zoom 8 and
  // latitude 43, 4 km are about 9 pixels, so every 37th point gets one, starting at index 18. The
  // index counts along the whole road, not the tile, so neighbouring tiles choose the same points.
  const every = Math.ceil(330 / frame.pixels(4000, line[0]!))
  const width = 7 * code.length + 8
  // Marks up to 80 pixels outside count too. A number of five characters is 43 wide and may lie
  // that far out, and a mark blocks it within 36, which makes 79. With a smaller margin, one tile
  // could draw its half of a number that the next leaves out.
  const taken = marksOn(frame)
    .map(mark => frame.at(mark))
    .filter(mark => frame.shows([mark], 80))
  return line
    .filter((_, index) => index % every === Math.floor(every / 2))
    .map(point => frame.at(point))
    .filter(
      point =>
        frame.shows([point], width) && !taken.some(mark => Math.hypot(mark[0] - point[0], mark[1] - point[1]) < 36),
    )
    .map(([x, y]) => {
      const [left, top] = [round(x - width / 2), round(y - 8)]
      return (
        `<rect x="${left}" y="${top}" width="${width}" height="16" rx="3" fill="#1f9a5f" stroke="#fff"/>` +
        `<text x="${round(x)}" y="${round(y + 4)}" font-size="11" fill="#fff" stroke="none">${code}</text>`
      )
    })
    .join('')
}

const oneSided = new Set(sites.filter(site => areas.filter(area => area.site === site).length < 2))

/** Slip roads, parking, fuel canopy and building on each side, in metres from the middle of the road. */
function siteGround(frame: Frame, site: Site): string {
  const [x, y] = frame.at(site.position)
  const scale = frame.pixels(1, site.position)
  if (frame.zoom < 14 || !frame.shows([[x, y]], 500 * scale)) return ''
  // Drawn in metres with the road along the x axis; a `turn` of -1 mirrors the side across the
  // road.
  const side = (turn: number) => `<g transform="scale(1 ${turn})">
<path d="M-480 8Q-300 12 -170 80M170 80Q300 12 480 8" stroke="#ffd796" stroke-width="12"/>
<rect x="-190" y="60" width="380" height="110" rx="14" fill="#dcdfe6"/>
<path d="M-90 78H80M-90 98H80" stroke="#fff" stroke-width="13" stroke-dasharray="3.4 .6" stroke-linecap="butt"/>
<rect x="-80" y="126" width="160" height="32" rx="4" fill="#b9c4da"/>
<rect x="110" y="84" width="56" height="34" rx="5" fill="#f08a5d"/>
<path d="M-200 180H200" stroke="#b9d9a4" stroke-width="14" stroke-dasharray="1 22"/></g>`
  const sides = oneSided.has(site) ? side(1) : side(1) + side(-1)
  // SVG turns clockwise, while the heading is in radians and runs anticlockwise from east, hence
  // the minus. The scale keeps four decimals: at zoom 14 it is about 0.143, and one decimal would
  // shrink the site by almost a third.
  const degrees = round((-site.heading * 180) / Math.PI)
  return `<g transform="translate(${written([x, y])}) rotate(${degrees}) scale(${scale.toFixed(4)})">${sides}</g>`
}

function siteMark(frame: Frame, site: Site): string {
  const point = frame.at(site.position)
  if (frame.zoom < 9 || !frame.shows([point], 70)) return ''
  // From zoom 14 the name has to clear the ground plan, which reaches nearly 190 metres from the
  // road.
  const below = frame.zoom < 14 ? 20 : Math.max(24, frame.pixels(290, site.position))
  const name = frame.zoom > 10 ? text(`${site.name}服务区`, [point[0], point[1] + below], 12, '#1c6fb5') : ''
  // From zoom 14 `siteGround` draws the place itself, so the dot goes and the name stays.
  if (frame.zoom > 13) return name
  const [x, y] = point.map(round)
  return `<circle cx="${x}" cy="${y}" r="${frame.zoom < 11 ? 4 : 6}" fill="#2b8fe0" stroke="#fff" stroke-width="2"/>${name}`
}

/** One picture of the map, in the web's usual grid, but laid over GCJ-02 positions. */
export function tile(zoom: number, column: number, row: number): string {
  const frame = new Frame(zoom, column, row)
  const each = <Item>(list: Item[], draw: (frame: Frame, item: Item) => string) =>
    list.map(item => draw(frame, item)).join('')
  // Later elements cover earlier ones, so the order matters: ground, roads, sites, then lettering.
  // The groups hand down their stroke settings, which give names a white outline.
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${SIZE}" height="${SIZE}" viewBox="0 0 ${SIZE} ${SIZE}">
<radialGradient id="fields"><stop offset=".4" stop-color="#cfe8bb"/><stop offset="1" stop-color="#cfe8bb" stop-opacity="0"/></radialGradient>
<rect width="${SIZE}" height="${SIZE}" fill="#f7f5ef"/>
${each(landscapes, landscape)}${each(towns, townGround)}
<g fill="none" stroke-linecap="round" stroke-linejoin="round">${roadLines(frame)}${each(sites, siteGround)}</g>
<g font-family="system-ui,'PingFang SC','Noto Sans SC','Noto Sans CJK SC',sans-serif" font-weight="600" text-anchor="middle" paint-order="stroke" stroke="#fff" stroke-width="3" stroke-linejoin="round">
${each(roads, roadNumbers)}${each(sites, siteMark)}${each(towns, townName)}
</g>
</svg>`
}
