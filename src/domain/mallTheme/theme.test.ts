/*
 * Feeds one mocked settings answer through `getDiyStyleOnce` and compares the computed style
 * variables before and after it.
 */
import { expect, test, vi } from 'vitest'
import { request } from '@/api/mallClient'
import { controlsOf, defaults } from './defaults'
import { diyStyle_var, getDiyStyleOnce } from './theme'

vi.mock('@/api/mallClient')

test('the mall shows in the operator’s colours, and in default colours where some are missing', async () => {
  expect(diyStyle_var.value).toEqual(defaults)
  const main = { mainColor: '#F30', mainLinearColor: 'linear', mainLinearColorZero: 'zero', priceColor: '#000' }
  const points = { mainColor: 'rgba(1, 2, 3, 0.55)' }
  // The first entry is the flag for showing shops, and each later one is the JSON text of one
  // group of colours. The broken text, the number in place of a colour and the empty text add
  // nothing, so their variables keep the defaults.
  vi.mocked(request).mockResolvedValue({
    state: 200,
    data: ['1', JSON.stringify(main), JSON.stringify(points), '{', '{"mainColor":5}', ''],
  })
  // Both calls share one promise, hence the single request.
  await Promise.all([getDiyStyleOnce(), getDiyStyleOnce()])
  expect(request).toHaveBeenCalledOnce()
  // The halos are derived: '#F30' becomes 255,51,0 at an opacity of 0.1.
  expect(diyStyle_var.value).toEqual({
    ...defaults,
    ...controlsOf({ ...defaults, '--color_main': '#F30' }),
    '--color_main': '#F30',
    '--color_main_bg': 'linear',
    '--color_main_chat_bg': 'linear',
    '--color_main_bg_zero': 'zero',
    '--color_halo': 'rgba(255,51,0,0.1)',
    '--color_integral_main': 'rgba(1, 2, 3, 0.55)',
    '--color_integral_price': 'rgba(1, 2, 3, 0.55)',
    '--color_integral_halo': 'rgba(1,2,3,0.1)',
  })
})
