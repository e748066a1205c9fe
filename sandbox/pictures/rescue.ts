/*
 * Composes the tall rescue poster as one SVG, painted from back to front: sky, text, hills, road,
 * truck and a pale panel below. The truck is drawn in coordinates of its own and set on the road
 * by a single group. Blocks overlap on purpose: the sky reaches y 700, but the panel covers it
 * from 656.
 */
import { amber, box, disc, downwards, drawing, line, shaded, shape, times } from './drawing'

/**
 * `y` is the baseline and `x` the start of the text, unless `more` sets another anchor. The text
 * enters the markup as it is, so it must already be valid there.
 */
const words = (text: string, x: number, y: number, size: number, fill: string, more = '') =>
  `<text x="${x}" y="${y}" font-size="${size}" fill="${fill}" font-family="system-ui, 'Noto Sans SC', 'PingFang SC', sans-serif" ${more}>${text}</text>`

/**
 * The hub follows the tyre's size: radius 24 gives one of about 11.
 */
const wheel = (x: number, y: number, radius: number) =>
  disc(x, y, radius, '#2c2f36') + disc(x, y, radius * 0.46, '#d5d9e0')

/**
 * Heights have to agree across the parts: the car's wheels end at 34 + 86 + 18 = 138, the top of
 * the platform. Scaled by 0.94 and moved down 392, the truck's front wheel ends near 582, on the
 * road that runs from 556 to 656.
 */
const towTruck =
  '<ellipse cx="268" cy="196" rx="276" ry="12" fill="#0003"/>' +
  // the car on the platform
  `<g transform="translate(36 34)">${
    shape('M6 74c0-12 8-17 24-19l26-4 28-28c5-5 10-7 17-7h52c8 0 14 2 20 8l24 26 24 5c12 3 15 9 15 20v12H6Z', '#fff') +
    shape('M70 51 92 30c3-3 6-4 10-4h18v25ZM130 26h20c6 0 10 2 13 5l18 20h-51Z', '#33415a', 'opacity=".8"') +
    wheel(58, 86, 18) +
    wheel(186, 86, 18)
  }</g>` +
  box(0, 138, 340, 18, '#f5a623', 4) +
  box(0, 156, 500, 14, '#4a4f5a', 3) +
  line('M300 136 340 60', '#f5a623', 12) +
  line('M340 62 248 104', '#4a4f5a', 4) +
  shaded(
    amber,
    fill => shape('M356 52a10 10 0 0 1 10-10h76a18 18 0 0 1 16 10l36 66c4 7 6 12 6 20v32H356Z', fill),
    downwards,
  ) +
  shape('M396 60h44a8 8 0 0 1 7 4l26 50h-77Z', '#e9f3ff') +
  box(392, 24, 46, 16, '#ff5034', 6) +
  box(478, 138, 22, 14, '#fff', 4) +
  wheel(70, 176, 24) +
  wheel(134, 176, 24) +
  wheel(436, 176, 26)

/** The tall poster of the road rescue. */
export const rescuePoster = drawing(
  569,
  953,
  shaded(['#1c4fd0', '#5d9bff'], fill => box(0, 0, 569, 700, fill), downwards) +
    disc(470, 130, 180, '#fff', 'opacity=".08"') +
    disc(470, 130, 110, '#fff', 'opacity=".08"') +
    words('高速救援', 40, 130, 68, '#fff', 'font-weight="700" letter-spacing="4"') +
    words('全天候响应，一键呼叫，就近派车', 42, 180, 25, '#fff', 'opacity=".86"') +
    shape('M0 470c120-80 200-70 300-20s190 10 269-50v240H0Z', '#3f78e6', 'opacity=".8"') +
    shape('M0 520c150-50 330-40 569-10v140H0Z', '#2f63cf') +
    box(0, 556, 569, 100, '#3d4557') +
    times(6, index => box(index * 108 - 20, 618, 60, 7, '#fff', 3)) +
    `<g transform="translate(46 392)scale(.94)">${towTruck}</g>` +
    box(0, 656, 569, 300, '#f5f5f5') +
    words('拖车牵引、搭电启动、更换轮胎、送油送水', 284, 730, 26, '#474a53', 'text-anchor="middle"') +
    words('车坏在路上，救援就到身边', 284, 776, 24, '#666c75', 'text-anchor="middle"'),
)
