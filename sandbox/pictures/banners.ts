/*
 * Draws an advertisement of 750 × 320 whose subject comes from words in its name. `banner` looks
 * for the first entry of `themes` that fits, and this supplies the title, the glyph and the
 * colours; a name without a theme goes to `panorama`.
 */
import {
  amber,
  blue,
  box,
  type Colours,
  disc,
  drawing,
  green,
  label,
  orange,
  pink,
  shaded,
  sign,
  teal,
  violet,
} from './drawing'
import type { Glyph } from './glyphs'
import { panorama } from './serviceAreas'

/**
 * The order decides when several patterns fit: "points_food" gets the coin, because `points`
 * stands before `food`.
 */
const themes: [words: RegExp, title: string, glyph: Glyph, colours: Colours][] = [
  [/welfare/, '司机权益包', 'gift', orange],
  [/points/, '积分当钱花', 'coin', orange],
  [/coffee|咖啡/, '路上来杯咖啡', 'cup', amber],
  [/charg|充电/, '充电立享优惠', 'charger', green],
  [/加油|满减/, '加油满减', 'fuel', orange],
  [/救援/, '道路救援', 'rescue', blue],
  [/会员|member/i, '会员专享', 'crown', violet],
  [/food|餐|饭/, '暖心套餐', 'bowl', orange],
  [/coupon|券/, '领券更优惠', 'ticket', pink],
  [/driver|司机/, '司机之家', 'truck', teal],
]

/** An advertisement. If its name fits no theme, it shows the open road. */
export function banner(name: string) {
  const theme = themes.find(([words]) => words.test(name))
  if (!theme) return panorama(name)
  const [, title, glyph, colours] = theme
  return drawing(
    750,
    320,
    shaded(colours, fill => box(0, 0, 750, 320, fill)) +
      disc(610, 150, 190, '#fff', 'opacity=".12"') +
      disc(610, 150, 122, '#fff', 'opacity=".16"') +
      disc(70, 330, 110, '#fff', 'opacity=".1"') +
      sign(glyph, '#fff', 160, 530, 70, { weight: 1.5, fill: '#ffffff2e' }) +
      label(title, 56, 180, 58, '#fff', `style="text-anchor:start"`),
  )
}
