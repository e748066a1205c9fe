import { createApp } from 'vue'
import { expect, test } from 'vitest'
import PriceCurve from './PriceCurve.vue'

/**
 * Draws a day whose price changes at each of the `hours`, and gives the labels that are shown. Each price equals the
 * hour from which it applies: 8 from 8 o'clock on, and 24 from midnight on.
 */
function labels(hours: number[], now: number) {
  const time = (hour: number) => `${String(hour % 24).padStart(2, '0')}:00`
  const periods = hours.map((hour, index) => ({
    start: time(hour),
    end: time(hours[index + 1] ?? 24),
    unitPrice: hour || 24,
    checked: hour === now,
  }))
  const host = document.createElement('div')
  createApp(PriceCurve, { periods }).mount(host)
  const texts = (selector: string) => [...host.querySelectorAll(selector)].map(({ textContent }) => textContent!.trim())
  return { prices: texts('div > span').filter(Boolean), times: texts('li > span').filter(Boolean) }
}

test.each([
  ['all labels have room', [0, 8, 12, 18], 8, '24 8 12 18', '00:00 08:00 12:00 18:00'],
  ['a short period has no label', [0, 8, 12, 18, 23], 8, '24 8 12 18', '00:00 08:00 12:00 18:00'],
  ['every other short period has a label', [0, 8, 10, 12, 14], 0, '24 8 12 14', '00:00 08:00 12:00'],
  [
    'the present period gets its label before its neighbours',
    [0, 10, 11, 14, 20],
    10,
    '24 10 14 20',
    '00:00 11:00 14:00 20:00',
  ],
])('in the chart of a day’s charging prices, no two labels touch: %s', (_, hours, now, prices, times) => {
  expect(labels(hours, now)).toEqual({ prices: prices.split(' '), times: times.split(' ') })
})
