import { banner } from './banners'
import {
  amber,
  blue,
  box,
  type Colours,
  downwards,
  drawing,
  green,
  grey,
  label,
  orange,
  pink,
  shaded,
  sign,
  teal,
  violet,
} from './drawing'
import { campaignPictures } from './campaign'
import { friendPictures } from './friends'
import { goods } from './goods'
import { giftCardPictures } from './giftCards'
import type { Glyph } from './glyphs'
import { homePictures } from './home'
import { mallPictures } from './mall'
import { invoiceGuide } from './invoiceGuide'
import { rescuePoster } from './rescue'
import { coach, lorry, saloon } from './vehicles'
import { licence } from './people'
import { lotteryPictures } from './lottery'

const tab = (glyph: Glyph, active = false) =>
  drawing(48, 48, sign(glyph, active ? orange[1] : '#7d7e80', 42, 3, 3, { fill: active ? '#ff503426' : 'none' }))

/** A white sign on a coloured tile. */
const tile = (glyph: Glyph, colours: Colours) =>
  drawing(
    96,
    96,
    shaded(colours, fill => `<rect x="6" y="6" width="84" height="84" rx="28" fill="${fill}"/>`) +
      sign(glyph, '#fff', 50, 23),
  )

/** A dark line over a spot of colour. */
const duo = (glyph: Glyph, colours = orange, line = '#474a53') =>
  drawing(
    96,
    96,
    shaded(colours, fill => `<circle cx="62" cy="60" r="24" fill="${fill}" opacity=".32"/>`) +
      sign(glyph, line, 76, 8, 8, { weight: 1.5 }),
  )

const bare = (glyph: Glyph, colour: string, weight = 1.8) => drawing(48, 48, sign(glyph, colour, 44, 2, 2, { weight }))

const pin = (glyph: Glyph, colours: Colours) =>
  drawing(
    86,
    102,
    '<ellipse cx="43" cy="97" rx="14" ry="4" fill="#0002"/>' +
      shaded(colours, fill => `<path d="M43 96C22 72 7 60 7 40a36 36 0 0 1 72 0c0 20-15 32-36 56Z" fill="${fill}"/>`) +
      `<circle cx="43" cy="40" r="26" fill="#fff"/>${sign(glyph, colours[1], 36, 25, 22)}`,
  )

/** A way from the map to another page, with its name. */
const way = (glyph: Glyph, text: string, colours: Colours) =>
  drawing(
    333,
    162,
    '<rect width="333" height="162" fill="#fff"/>' +
      shaded(
        colours,
        fill =>
          `<circle cx="268" cy="130" r="72" fill="${fill}" opacity=".14"/><rect x="24" y="47" width="68" height="68" rx="22" fill="${fill}"/>`,
      ) +
      sign(glyph, '#fff', 42, 37, 60) +
      label(text, 108, 92, 33, '#1f2329', 'style="text-anchor:start"'),
  )

const done = drawing(
  96,
  96,
  shaded(green, fill => `<circle cx="48" cy="48" r="44" fill="${fill}"/>`) +
    '<path d="m29 49 13 13 25-26" fill="none" stroke="#fff" stroke-width="7" stroke-linecap="round" stroke-linejoin="round"/>',
)

const failed = drawing(
  96,
  96,
  shaded(orange, fill => `<circle cx="48" cy="48" r="44" fill="${fill}"/>`) +
    '<path d="M48 26v28m0 14v.1" fill="none" stroke="#fff" stroke-width="8" stroke-linecap="round"/>',
)

const round = (colours: Colours, text: string) =>
  drawing(
    96,
    96,
    shaded(colours, fill => `<circle cx="48" cy="48" r="44" fill="${fill}"/>`) + label(text, 48, 64, 44, '#fff'),
  )

const badge = (text: string, colours: Colours, width = 96) =>
  drawing(
    width,
    44,
    shaded(colours, fill => `<rect width="${width}" height="44" rx="12" fill="${fill}"/>`, 'x2="1"') +
      label(text, width / 2, 31, 25, '#fff'),
  )

/** What stands where there is nothing to show. */
const nothing = (glyph: Glyph) =>
  drawing(
    400,
    300,
    '<ellipse cx="200" cy="262" rx="150" ry="16" fill="#f0f1f4"/>' +
      '<path d="M62 196a26 26 0 0 1 8-51 38 38 0 0 1 72-10 30 30 0 0 1 26 61Z" fill="#f5f6f8"/>' +
      '<path d="M262 128a18 18 0 0 1 4-36 28 28 0 0 1 53-6 21 21 0 0 1 15 42Z" fill="#f5f6f8"/>' +
      shaded(
        ['#ffffff', '#ffe9e1'],
        fill =>
          `<rect x="128" y="72" width="144" height="176" rx="24" fill="${fill}" stroke="#ffd5c7" stroke-width="3" transform="rotate(-5 200 160)"/>`,
        downwards,
      ) +
      `<g transform="rotate(-5 200 160)">${sign(glyph, '#ff9d80', 84, 158, 98, { weight: 1.5 })}<path d="M160 206h80M160 224h48" stroke="#ffd9cc" stroke-width="8" stroke-linecap="round"/></g>` +
      sign('sparkle', '#ffb59f', 26, 292, 168, { fill: '#ffd9cc' }) +
      sign('sparkle', '#ffc9b8', 18, 96, 92, { fill: '#ffe4da' }),
  )

/** Takes the place of a picture of goods, a store or a service area. */
const placeholder = (glyph: Glyph, width = 400, height = 400) => {
  const size = Math.min(width, height) * 0.34
  return drawing(
    width,
    height,
    shaded(['#f7f8fa', '#eceef2'], fill => `<rect width="${width}" height="${height}" fill="${fill}"/>`) +
      sign(glyph, '#c6cad3', size, (width - size) / 2, (height - size) / 2, { weight: 1.4 }),
  )
}

/** A cup whose steam is a road: the mark of the app, on a field of 100 × 100. */
const mark =
  shaded(orange, fill => `<rect width="100" height="100" rx="27" fill="${fill}"/>`) +
  '<path d="M24 54h46v9a20 20 0 0 1-20 20h-6a20 20 0 0 1-20-20Z" fill="#fff"/>' +
  '<path d="M69 58h3a8 8 0 0 1 0 16h-6" fill="none" stroke="#fff" stroke-width="5.5" stroke-linecap="round"/>' +
  '<path d="M46 44c-15-9 15-15 2-27" fill="none" stroke="#fff" stroke-width="10.5" stroke-linecap="round"/>' +
  '<path d="M46 44c-15-9 15-15 2-27" fill="none" stroke="#ff6a45" stroke-width="2.4" pathLength="100" stroke-dasharray="16 18" stroke-dashoffset="-10"/>'

const logo = drawing(100, 100, mark)

const startLogo = drawing(
  240,
  300,
  `<g transform="translate(50 8) scale(1.4)">${mark}</g>${label('途憩', 120, 214, 50, '#2b2d33', 'letter-spacing="6"')}${label('温暖每一段出行路', 120, 254, 20, '#9a9da6', 'letter-spacing="2"')}`,
)

const startGround = drawing(
  750,
  420,
  shaded(['#ff8f5f00', '#ff8f5f2e'], fill => `<rect width="750" height="420" fill="${fill}"/>`, downwards) +
    '<circle cx="548" cy="150" r="58" fill="#ffd9c7"/>' +
    '<path d="M0 232c90-78 150-92 228-30 60-66 128-84 214-6 88-62 196-58 308 28v196H0Z" fill="#ffe3d7"/>' +
    '<path d="M0 296c130-66 268-64 392-18 126 46 240 30 358-14v156H0Z" fill="#ffcdb9"/>' +
    '<path d="M476 286c-30 4-62 14-58 30 6 20-60 30-112 50-44 16-76 34-96 54h316c-14-26-44-36-42-58 2-20 34-28 28-48-4-14-20-20-36-28Z" fill="#fff" opacity=".92"/>' +
    '<path d="M464 304c-8 8-8 16-2 24M452 350c-14 8-30 18-40 30M396 398c-6 8-10 14-12 22" fill="none" stroke="#ffb298" stroke-width="6" stroke-linecap="round"/>',
)

const raised = drawing(
  140,
  140,
  '<circle cx="70" cy="76" r="46" fill="#ff5034" opacity=".16"/><circle cx="70" cy="70" r="50" fill="#fff"/>' +
    shaded(orange, fill => `<circle cx="70" cy="70" r="44" fill="${fill}"/>`) +
    sign('code', '#fff', 50, 45),
)

const face = drawing(
  120,
  120,
  shaded(['#ffe4da', '#ffc9b5'], fill => `<rect width="120" height="120" fill="${fill}"/>`) +
    '<circle cx="60" cy="47" r="21" fill="#fff"/><path d="M20 120c2-30 17-44 40-44s38 14 40 44Z" fill="#fff"/>',
)

const updateBackground = drawing(
  600,
  760,
  shaded(['#ff8f5f', '#ff5034'], fill => `<rect width="600" height="300" rx="24" fill="${fill}"/>`) +
    '<circle cx="520" cy="30" r="120" fill="#fff" opacity=".1"/><circle cx="60" cy="190" r="70" fill="#fff" opacity=".08"/>' +
    '<path d="M0 210c160 44 420 44 600-14v540a24 24 0 0 1-24 24H24a24 24 0 0 1-24-24Z" fill="#fff"/>',
)

const cartTop = drawing(
  750,
  180,
  shaded(['#ffd3bd', '#fff0e7'], fill => `<rect width="750" height="180" fill="${fill}"/>`, 'x2=".35" y2="1"') +
    '<circle cx="640" cy="20" r="120" fill="#fff" opacity=".3"/><circle cx="420" cy="190" r="90" fill="#fff" opacity=".22"/>',
)

const rocket = drawing(
  200,
  200,
  '<path d="M72 142c-18 4-26 22-26 40 18 0 36-8 40-26Z" fill="#ffc25c"/>' +
    '<path d="M66 96 34 108c-4 2-4 6 0 8l28 8ZM104 134l-12 32c-2 4-6 4-8 0l-8-28Z" fill="#ffd9cc"/>' +
    '<path d="M58 122c8-50 44-90 108-88 2 64-38 100-88 108Z" fill="#fff"/><circle cx="120" cy="80" r="16" fill="#6ea8ff"/>',
)

const nearestRibbon = drawing(
  702,
  64,
  shaded(['#d9f6e4', '#f4fcf7'], fill => `<rect width="702" height="64" fill="${fill}"/>`, 'x2="1"') +
    sign('plane', green[1], 30, 24, 17, { weight: 2 }) +
    label('离我最近', 66, 42, 26, '#138a4a', 'style="text-anchor:start"'),
)

const memberCard = (text: string, colours: Colours) =>
  drawing(
    600,
    360,
    shaded(colours, fill => box(0, 0, 600, 360, fill)) +
      '<circle cx="540" cy="40" r="170" fill="#fff" opacity=".12"/><circle cx="60" cy="360" r="120" fill="#fff" opacity=".1"/>' +
      sign('card', '#fff', 72, 44, 40) +
      label(text, 44, 312, 40, '#fff', 'style="text-anchor:start"'),
  )

const all = <Value>(folder: string, entries: Record<string, Value>, draw: (value: Value) => string) =>
  Object.fromEntries(Object.entries(entries).map(([name, value]) => [folder + name, draw(value)]))

/** The pictures that the app asks for by name, without the ending. */
export const icons: Record<string, string> = {
  ...homePictures,
  ...campaignPictures,
  ...lotteryPictures,
  ...friendPictures,
  ...giftCardPictures,
  ...mallPictures,
  'tabbar/home': tab('home'),
  'tabbar/homed': tab('home', true),
  'tabbar/map': tab('pin'),
  'tabbar/mapd': tab('pin', true),
  'tabbar/mid': raised,
  'tabbar/gwc': tab('cart', true),
  'tabbar/gwcd': tab('cart'),
  'tabbar/me': tab('user'),
  'tabbar/med': tab('user', true),
  'giftCard/inactiveMall': tab('bag'),
  'giftCard/activeMall': tab('bag', true),
  'giftCard/inactiveBalance': tab('ticket'),
  'giftCard/activeBalance': tab('ticket', true),

  'home/qzLogo': startLogo,
  'home/qzbg': startGround,
  'home/logo': logo,
  'station/logo': logo,
  'payment/logo2': logo,
  'payment/shop': duo('store'),
  'payment/money': duo('card'),
  'payment/success': done,
  'codepay/success': done,
  'order/success': done,
  'order/wait': tile('clock', amber),
  'order/error': tile('cross', pink),
  'order/or': tile('wallet', green),
  'home/bottomLogo': drawing(
    300,
    60,
    `<g transform="translate(64 14) scale(.32)" opacity=".5">${mark}</g>${label('途憩 · 温暖出行', 176, 38, 20, '#c6cad3')}`,
  ),
  'member/headeImage': face,
  default: face,
  authorization: nothing('shield'),
  'home/nologo': placeholder('sparkle'),
  bitmap: placeholder('photo'),
  'home/station': placeholder('road', 750, 500),
  'home/serviceLogo': placeholder('road'),
  'home/storeLogo': placeholder('store'),
  'home/goodsLogo': placeholder('store'),
  'home/goodsLogo1': placeholder('bed'),
  'home/goodsLogo2': placeholder('cup'),
  'home/goodsLogo3': placeholder('bag'),
  'home/goodsLogo4': placeholder('fruit'),
  'home/goodsLogo5': placeholder('bowl'),
  'home/updateBg': updateBackground,
  'home/cartTopBg': cartTop,
  'home/updateText': drawing(240, 60, label('发现新版本', 105, 44, 42, '#fff')),
  'home/updateIcon': rocket,

  ...all('home/', { empty: 'box', empty_coupon: 'ticket', offline: 'wifi', noGoods: 'bag' } as const, nothing),
  no_coupon: nothing('ticket'),
  'couponcard/pushActive': nothing('flag'),
  'couponcard/empty': nothing('family'),
  ...all('mine/', { empty_list: 'list', notRes: 'search', notaddress: 'pin' } as const, nothing),
  'user/address': nothing('pin'),
  ...all('empty/', { comment: 'chat', coupon: 'ticket', order: 'list', product: 'bag' } as const, nothing),
  ...all('station/', { 'icon-empty': 'road', evaluate: 'chat' } as const, nothing),

  'station/t1': tile('charger', green),
  'station/t10': tile('fuel', amber),
  'station/t18': tile('truck', blue),
  'station/t6': tile('bottle', pink),
  'station/t7': tile('wrench', violet),
  'station/t5': tile('shower', teal),
  'station/5A': badge('5A', ['#f0b65a', '#d98a24']),
  'station/4A': badge('4A', ['#f0b65a', '#d98a24']),
  'station/3A': badge('3A', ['#f0b65a', '#d98a24']),
  'station/zsy': round(orange, '油'),
  'station/zsh': round(['#ff7a6b', '#e0342b'], '油'),
  'station/start': pin('flag', green),
  'station/end': pin('flag', orange),
  ...all(
    'station/',
    {
      nanc: 'man',
      nvc: 'woman',
      dswc: 'family',
      cxwc: 'swap',
      water: 'cup',
      h_cljs: 'drop',
      h_fcyd: 'car',
      h_wzatd: 'user',
      h_ylfw: 'heart',
    } as const,
    glyph => duo(glyph),
  ),
  ...all(
    'home/map/shower_',
    { towelRack: 'list', bathTowelRack: 'bag', soapDish: 'drop', dressingRack: 'sparkle' } as const,
    glyph => duo(glyph, teal),
  ),

  'common/fill': bare('fuel', '#fff'),
  'imgs/label': tile('crown', amber),
  'station/parking': tile('parking', blue),
  'station/allday': tile('clock', green),
  'station/reduction': badge('满减', orange),
  'station/member': badge('会员', amber),
  'station/rsz': tile('shower', teal),
  'station/lsc': tile('bowl', amber),
  'station/awj': tile('bed', violet),
  'station/hfw': tile('wrench', blue),
  'station/aircraft': bare('plane', orange[1]),
  'station/recently-top': nearestRibbon,
  'home/homeNavIcon1': tile('truck', blue),
  'home/homeNavIcon2': tile('shower', teal),
  'home/homeNavIcon3': tile('bottle', pink),
  'home/homeNavIcon4': tile('charger', green),
  'home/homeNavIcon5': tile('road', orange),
  'home/rescue': rescuePoster,

  'home/smalltuqi': round(orange, '衡'),
  'home/guowang': round(green, '网'),
  'home/lixiang': round(teal, '理'),
  'home/weilai': round(blue, '蔚'),

  'home/map/1': bare('road', '#5b5e66'),
  'home/map/3': bare('truck', '#5b5e66'),
  'home/map/2': bare('shower', '#5b5e66'),
  'home/map/4': bare('bottle', '#5b5e66'),
  'home/map/5': bare('charger', '#5b5e66'),
  'map/brandActive': bare('store', '#5b5e66'),
  'home/map/11': bare('road', orange[1]),
  'home/map/33': bare('truck', orange[1]),
  'home/map/22': bare('shower', orange[1]),
  'home/map/44': bare('bottle', orange[1]),
  'home/map/55': bare('charger', orange[1]),
  'map/brandIcon': bare('store', orange[1]),
  'home/map/111': tile('road', orange),
  'home/map/333': tile('truck', blue),
  'home/map/222': tile('shower', teal),
  'home/map/444': tile('bottle', pink),
  'home/map/555': tile('charger', green),
  'map/sjzj': pin('truck', blue),
  'map/servicepoint': pin('road', orange),
  'map/foodpoint': pin('bowl', amber),
  'discovery/paysuccess': done,
  'invoice/success': done,
  failure: failed,
  'couponcard/success': done,
  'discovery/paying': tile('wallet', orange),
  interactionCoupon: banner('充电优惠'),
  'map/serviceItem': way('road', '服务区列表', orange),
  'map/parkingItem': way('plane', '路线规划', blue),
  'map/chargeItem': way('charger', '高速充电', green),
  'station/welfare925': banner('welfare'),
  'clientapp/welfare/gift': banner('gift'),
  'discovery/charge': pin('pin', blue),
  'mall/category': tile('list', violet),
  'mall/price': tile('bolt', orange),
  'mine/drop': pin('pin', orange),

  ...all(
    'mine/',
    { dzf: 'wallet', dfh: 'box', dsh: 'truck', dpj: 'star', refund: 'refund', messageIcon: 'bell' } as const,
    glyph => duo(glyph),
  ),
  'center/centerOne': tile('ticket', orange),
  'center/centerTwo': tile('pin', pink),
  'center/phone': tile('phone', blue),
  'center/customer': tile('headset', violet),
  'mine/memberLevel': tile('crown', amber),
  'mine/complaintsAndSuggestions': tile('edit', blue),
  'mine/customerService': tile('headset', orange),
  'mine/lineCustomerService': tile('headset', orange),
  'mine/lostFound': tile('search', violet),
  'mine/address': tile('pin', pink),
  'mine/selected': tile('gift', violet),
  'mine/hzsp': tile('hands', teal),
  'mine/roadRescue': tile('rescue', orange),
  'mine/storeCheckin': tile('store', green),
  'mine/record': tile('list', teal),
  'mine/phone': tile('phone', blue),
  'mine/toggle': tile('swap', violet),
  'mine/grade1': tile('crown', ['#d9a27c', '#b0714a']),
  'mine/grade2': tile('crown', ['#b9c3d1', '#8794a8']),
  'mine/grade3': tile('crown', ['#f5c15c', '#dc9422']),
  'mine/gradeInside': tile('user', blue),
  'mine/gradeStored': tile('wallet', green),
  'mine/gradePaid': tile('star', violet),
  'mine/grade4': tile('crown', ['#8ea0c9', '#55658f']),

  'mine/car_bus1': coach,
  'mine/car_bus2': lorry,
  'mine/car_bus3': saloon,
  'member/saloon': saloon,
  'member/paid-mouth-img': round(amber, '月'),
  'member/paid-3mouth-img': round(orange, '季'),
  'member/paid-year-img': round(violet, '年'),
  'member/recharge/card_z': memberCard('途憩会员卡', orange),
  'member/recharge/card_f': memberCard('一卡在手，温暖出行', blue),
  'member/recharge/gurd': invoiceGuide,
  'member/stored-img': tile('wallet', blue),
  'member/platepay': badge('车牌付', green, 120),
  'member/integral': tile('coin', amber),
  'integral-record': goods('兑换券'),
  ...all(
    'member/sign/',
    { money: 'wallet', star: 'coin', draw: 'trophy', roll: 'ticket', present: 'gift' } as const,
    glyph => tile(glyph, orange),
  ),
  ...all(
    'member/sign/',
    {
      money_dark: 'wallet',
      star_dark: 'coin',
      draw_dark: 'trophy',
      roll_dark: 'ticket',
      present_dark: 'gift',
    } as const,
    glyph => tile(glyph, grey),
  ),
  'member/gift': tile('gift', pink),
  'member/calendar': tile('calendar', green),
  'home/homeNavImag11': tile('ticket', orange),
  'home/homeNavImag14': tile('calendar', green),
  'sign-top-image': tile('trophy', amber),
  'sign-success-text': drawing(240, 60, label('签到成功', 120, 46, 46, '#ff5034')),

  ...all('home/food', { 1: 'star', 2: 'bowl', 3: 'plate', 4: 'cup', 5: 'fruit', 6: 'bag' } as const, glyph =>
    tile(glyph, amber),
  ),
  ...all(
    'membercode/',
    { jsz_z: 'drive-face', jsz_b: 'drive-back', xsz_z: 'steer-face', xsz_b: 'steer-back' },
    licence,
  ),

  'store/n_jx': tile('star', orange),
  'store/n_zc': tile('bowl', amber),
  'store/n_xc': tile('plate', pink),
  'store/n_yl': tile('cup', teal),
  'store/n_sg': tile('fruit', green),

  ...all(
    '',
    {
      album: 'photo',
      shot: 'camera',
      order: 'list',
      footprint: 'clock',
      recommend: 'star',
      common_problem: 'chat',
    } as const,
    glyph => duo(glyph),
  ),
  'member/icon60': tile('bell', blue),
  'member/icon20': tile('list', orange),
  'member/icon10': tile('wallet', green),
  'member/icon70': tile('calendar', violet),
  'member/icon30': tile('refund', pink),
  empty_msg: nothing('chat'),
  empty_footprint: nothing('clock'),

  'pay/alipay': round(blue, '支'),
  'pay/wechat': tile('chat', green),
  'couponcard/wechat': tile('chat', green),
  'pay/weChat-pay': tile('chat', green),
  'pay/unionPay': tile('card', teal),
  wx_pay_icon: tile('chat', green),
  'mall/jifen': tile('gift', pink),
  'mall/yue': tile('list', amber),

  'member/changeBg2': nothing('phone'),
  'member/abnormal': nothing('card'),
  error: tile('cross', orange),
  success: done,
}

/** What words in a name stand for, for the many pictures without a drawing of their own. */
const words: [RegExp, Glyph][] = [
  [/gwc|cart/i, 'cart'],
  [/star$/i, 'star'],
  [/camera/i, 'camera'],
  [/photo|album|upload|picture/i, 'photo'],
  [/coupon|quan|ticket|roll|youhui|discount/i, 'ticket'],
  [/gift|present|liping|redbag|prize/i, 'gift'],
  [/charg|kc$|cc$|mc$|gun|lightning/i, 'charger'],
  [/station|service|route|road/i, 'road'],
  [/food|dish|meal|menu/i, 'bowl'],
  [/logistic|deliver|receive|truck|jsz|xsz/i, 'truck'],
  [/order|bill|invoice|apply/i, 'list'],
  [/comment|evaluat|message|chat/i, 'chat'],
  [/address|location|point|map/i, 'pin'],
  [/custom|cust|kefu/i, 'headset'],
  [/phone|dianhua|telephone|lianxi/i, 'phone'],
  [/aircraft|navigat/i, 'plane'],
  [/search/i, 'search'],
  [/close|guanbi|delete|del_|clear|fail|error|abnormal/i, 'cross'],
  [/success|selected|dagou|paid|know/i, 'check'],
  [/right|enter_|back_/i, 'arrow'],
  [/add|plus/i, 'plus'],
  [/share|invite/i, 'share'],
  [/toggle|switch/i, 'swap'],
  [/wait|handle|paying|time/i, 'clock'],
  [/wallet|money|balance|yue|qianbao|pay/i, 'wallet'],
  [/integral|jifen|coin/i, 'coin'],
  [/card/i, 'card'],
  [/vip|super|grade|level|member|guan/i, 'crown'],
  [/user|preson|person|mine|customer/i, 'user'],
  [/shop|store|merchant/i, 'store'],
  [/goods|product|mall|promo/i, 'bag'],
  [/sign/i, 'calendar'],
  [/luck|blindbox|scratch|lattice|sudoku|turntable|draw/i, 'trophy'],
  [/notice|notification/i, 'bell'],
  [/home/i, 'home'],
]

const palette = [orange, amber, green, blue, violet, pink, teal]

const backdrop = (colours: Colours) =>
  drawing(
    750,
    420,
    shaded(colours, fill => `<rect width="750" height="420" fill="${fill}"/>`) +
      '<circle cx="660" cy="40" r="190" fill="#fff" opacity=".12"/><circle cx="90" cy="400" r="150" fill="#fff" opacity=".1"/>',
  )

/** A picture for every name: its own, or a tidy one in the same style. */
export function icon(name: string): string {
  const own = icons[name]
  if (own) return own
  const [last = ''] = name.split('/').slice(-1)
  const [, glyph = 'sparkle'] = words.find(([word]) => word.test(last)) ?? words.find(([word]) => word.test(name)) ?? []
  const colours = palette[[...name].reduce((sum, letter) => sum + letter.charCodeAt(0), 0) % palette.length]!
  if (/empty|^no_|null|nodata|nogun|_wu$/i.test(name)) return nothing(glyph)
  if (/banner/i.test(name)) return banner(name)
  if (/bg\d*$|background|_split_/i.test(last)) return backdrop(colours)
  if (/arrow|cross|plus|plane|search|phone|swap/.test(glyph)) return bare(glyph, grey[1])
  return tile(glyph, colours)
}
