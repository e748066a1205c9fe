import { darker } from '@/utils/colours'

/** The mall's colours until its theme has come, and where the theme leaves them out. */
export const defaults: Record<string, string> = {
  '--color_main': '#F30300',
  '--color_main_bg': 'linear-gradient(-90deg, #F30300 85%,#F30300 100%)',
  '--color_main_bg_zero': 'linear-gradient(0deg, #f41410b3, #f41410e6)',
  '--color_price': '#F30300',
  '--color_vice': '#FF821C',
  '--color_vice_bg': '#FF821C',
  '--color_halo': 'rgba(243,3,0,0.08)',
  '--color_main_chat_bg': 'linear-gradient(90deg, #F41410BF, #F41410)',
  '--color_integral_main': '#9344FF',
  '--color_integral_main_bg': 'linear-gradient(90deg, #9344ffbf, #884CFF)',
  '--color_integral_vice': '#4E4E61',
  '--color_integral_price': '#DB1107',
  '--color_integral_halo': '#b54cfb17',
  '--color_extral_main': '#FF8622',
  '--color_extral_vice': '#FF3D3D',
  '--color_extral_main_bg': 'linear-gradient(90deg, rgb(246, 119, 16), rgb(244, 92, 71))',
  '--color_extral_main_bgZero': 'linear-gradient(360deg, #F98D30 0%, #F65826 90%)',
  '--color_extral_halo': '#fff',
  '--color_spell_main': '#fb2d2d',
  '--color_spell_main_bg': 'linear-gradient(90deg, #FC1C1C 0%, #FF6C00 100%)',
  '--color_spell_vice': '#ff7918',
  '--color_spell_halo': 'rgba(251,45,45,0.1)',
  '--color_presell_main': '#fe006d',
  '--color_presell_main_bg': 'linear-gradient(90deg, #ec0093 0%, #ff085b 100%)',
  '--color_presell_vice': '#FF7A18',
  '--color_presell_halo': 'rgba(254,0,109,0.1)',
  '--color_ladder_main': '#FE9A22',
  '--color_ladder_main_bg': 'linear-gradient(45deg, #ff7a18 0%, #fea10e 100%)',
  '--color_ladder_vice': '#fc1c1c',
  '--color_ladder_halo': 'rgba(254,154,34,0.1)',
  '--color_seckill_main': '#E31719',
  '--color_seckill_main_bg': 'linear-gradient(45deg, #E31719 0%, #E31719 100%)',
  '--color_seckill_vice': '#FF811F',
  '--color_seckill_halo': 'rgba(245, 9, 10, 0.1)',
  '--color_seckill_main_bg_zero': 'linear-gradient(0deg, #e3171900, #e31719)',
  '--color_coupon_main': '#FE9A22',
  '--color_coupon_main_bg': 'linear-gradient(45deg, #ff7a18 0%, #fea10e 100%)',
  '--color_coupon_opacity': '#f4bd7a',
  '--color_video_main': '#fc1c1c',
  '--color_video_main_vertical_bg':
    'linear-gradient(180deg, #FF2424 0%, rgba(255,99,99,0.2) 90%,rgba(255,255,255) 100%)',
  '--color_video_main_bg': 'linear-gradient(45deg, #ff2020, #ff7d1e)',
  '--color_video_halo': '#ff9e9e',
  '--color_store_main': '#2E67F7',
  '--color_store_main_bg': 'linear-gradient(-90deg, #2E67F7 85%, rgba(46,103,247,0.86) 100%)',
  '--color_store_main_bg_zero': 'linear-gradient(0deg, #2E67F7b3, #2E67F7e6)',
  '--color_store_price': '#DB1107',
  '--color_store_vice': '#FF821C',
  '--color_store_vice_bg': '#FF821C',
  '--color_store_halo': 'rgba(46,103,247,0.1)',
  '--color_store_opacity': 'rgba(46,103,247,0.3)',
  '--color_store_main_chat_bg': 'linear-gradient(90deg, #F41410BF, #F41410)',

  '--price-text': 'var(--primary-text)',
  '--star-color': 'var(--primary-color)',
}

/**
 * Gives the app's own controls the mall's colours. Used only once the theme is loaded: until then the controls keep the
 * app's colours. Text gets darker ones, since the plain colours would be too light on white.
 */
export const controlsOf = (colours: Record<string, string>): Record<string, string> => ({
  '--primary-color': 'var(--color_main)',
  '--primary-text': darker(colours['--color_main']!),
  '--lead': 'var(--glow) var(--primary-text)',
  '--van-primary-color': 'var(--color_main)',
  '--price-text': darker(colours['--color_price']!),
})
