/**
 * The mall's settings with colours. For each CSS variable, names the field of the setting that holds its value. The
 * first variable of a setting is its main colour. If a field is missing, its variable and the later ones of the same
 * setting keep their defaults.
 */
export const mappings: Record<string, Record<string, string>> = {
  mobile_mall_style: {
    '--color_main': 'mainColor',
    '--color_main_bg': 'mainLinearColor',
    '--color_main_chat_bg': 'mainLinearColor',
    '--color_main_bg_zero': 'mainLinearColorZero',
    '--color_vice': 'subColor',
    '--color_vice_bg': 'subLinearColor',
    '--color_price': 'priceColor',
  },
  mobile_integral_mall_style: {
    '--color_integral_main': 'mainColor',
    '--color_integral_price': 'mainColor',
    '--color_integral_main_bg': 'mainLinearColor',
    '--color_integral_vice': 'subColor',
  },
  mobile_spreader_mall_style: {
    '--color_extral_main': 'mainColor',
    '--color_extral_vice': 'subColor',
    '--color_extral_main_bg': 'mainLinearColor',
    '--color_extral_main_bgZero': 'mainLinearColorZero',
  },
  mobile_spell_mall_style: {
    '--color_spell_main': 'mainColor',
    '--color_spell_main_bg': 'mainLinearColor',
    '--color_spell_vice': 'subColor',
  },
  mobile_presell_mall_style: {
    '--color_presell_main': 'mainColor',
    '--color_presell_main_bg': 'mainLinearColor',
    '--color_presell_vice': 'subColor',
  },
  mobile_ladder_mall_style: {
    '--color_ladder_main': 'mainColor',
    '--color_ladder_main_bg': 'mainLinearColor',
    '--color_ladder_vice': 'subColor',
  },
  mobile_seckill_mall_style: {
    '--color_seckill_main': 'mainColor',
    '--color_seckill_main_bg': 'mainLinearColor',
    '--color_seckill_vice': 'subColor',
    '--color_seckill_main_bg_zero': 'mainLinearColorZero',
  },
  mobile_coupon_mall_style: {
    '--color_coupon_main': 'mainColor',
    '--color_coupon_opacity': 'mainOpacity',
    '--color_coupon_main_bg': 'mainLinearColor',
  },
  mobile_video_mall_style: {
    '--color_video_main': 'mainColor',
    '--color_video_main_vertical_bg': 'mainVerticalColor',
    '--color_video_main_bg': 'mainLinearColor',
  },
}
