/*
 * Draws the chargers for one side of a service area from a series seeded with its code, so the
 * same code gives the same result at every start. Brands come first, then their connectors, then
 * the prices, all from that one series: an extra draw at one step changes what follows. The counts
 * per brand and in total are computed from the finished connectors.
 */
import type { BrandPrice, Connector, Sent } from '@/types'
import { dice } from './dice'

/**
 * Prices in hundredths of a fen. 途远快充 is a brand that the app doesn't know. Only the road G3012 has it, far from the
 * default position.
 */
const brands = [
  { ident: '通衡', share: 0.85, powers: [60, 120, 120, 240, 480], price: 9200 },
  { ident: '国网', share: 0.65, powers: [60, 80, 120, 120], price: 10500 },
  { ident: '理想', share: 0.3, powers: [250, 480], price: 11800 },
  { ident: '蔚来', share: 0.3, powers: [7, 130, 180], price: 12600 },
  { ident: '途远快充', road: 'G3012', share: 0.15, powers: [40, 120], price: 9800 },
]

/** The `status` of a connector, drawn from these: 0 offline, 1 free, 2 to 4 in use, 255 faulty. */
const states = [1, 1, 1, 1, 2, 2, 3, 4, 0, 255]

export interface Charging {
  connectors: Sent<Connector>[]
  prices: Sent<BrandPrice>[]
  quant: Record<string, { idleNum: number; totalNum: number }>
  count: { idleNum: number; totalNum: number }
}

/**
 * Offline and faulty connectors still count in `totalNum`: the statuses 1, 1, 2 and 255 give 2
 * idle of 4.
 */
const countOf = (connectors: Charging['connectors']) => ({
  idleNum: connectors.filter(({ status }) => status === 1).length,
  totalNum: connectors.length,
})

export function makeCharging(code: string, id: number, allBrands: boolean): Charging {
  const draw = dice(`charging ${code}`)
  // With `allBrands` no chance is drawn, but the road still decides: the code G30-12B doesn't
  // start with G3012, so the last brand stays out.
  const present = brands.filter(({ share, road = '' }) => (allBrands || draw.chance(share)) && code.startsWith(road))
  const here = present.length ? present : brands.slice(0, 1)

  const connectors = here.flatMap(({ ident, powers }, brand) =>
    Array.from({ length: 2 * draw.between(1, 5) }, (_, index): Sent<Connector> => {
      const power = draw.pick(powers)
      // For id 7, the second brand present and its first connector, the identifier is 6500071001.
      // `brand` is the position in `here`, not in `brands`.
      return {
        connectorId: `65${String(id).padStart(4, '0')}${brand}${String(index + 1).padStart(3, '0')}`,
        brand: ident,
        status: draw.pick(states),
        power,
        voltage_lower_limits: power > 30 ? 200 : 220,
        voltage_upper_limits: power >= 200 ? 1000 : power > 30 ? 750 : undefined,
        connector_type: power > 30 ? 4 : 3,
        national_standard: draw.chance(0.9) ? 2 : 1,
      }
    }),
  )
  const prices = here
    .filter(({ ident }) => ident !== '蔚来')
    .map(({ ident, price }) => {
      // A price of 9200 and a draw of 300 give 0.95 as `minPrice` and the text '1.47' as
      // `maxPrice`.
      const lowest = price + draw.between(0, 900)
      return { ident, name: ident, minPrice: lowest / 10_000, maxPrice: String((lowest + 5200) / 10_000) }
    })
  const quant = Object.fromEntries(
    here.map(({ ident }) => [ident, countOf(connectors.filter(({ brand }) => brand === ident))]),
  )
  return { connectors, prices, quant, count: countOf(connectors) }
}
