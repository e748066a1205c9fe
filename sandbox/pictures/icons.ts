/*
 * Answers a picture's name with its markup. A large table, filled while the module loads from
 * other modules' tables and from drawings made on the spot, is asked first; names that spell out a
 * sign and a colour come next. What is left is guessed from words inside the name, with a colour
 * worked out from its letters. Within the table a later entry replaces an earlier one of the same
 * name, so the order of the spreads matters. Lookups change nothing, so the same name gives the
 * same picture throughout a run.
 */
import { banner } from './banners'
import {
  amber,
  blue,
  box,
  type Colours,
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
import {
  cartTop,
  face,
  logo,
  mark,
  memberCard,
  nearestRibbon,
  raised,
  rocket,
  startGround,
  startLogo,
  updateBackground,
} from './ornaments'
import { rescuePoster } from './rescue'
import { badge, bare, done, duo, failed, nothing, pin, placeholder, round, tab, tile, way } from './signs'
import { coach, lorry, saloon } from './vehicles'
import { licence } from './people'
import { lotteryPictures } from './lottery'

/**
 * The keys double as the last part of tile names, so renaming one breaks the names already in use.
 * A colour added here becomes available both to the function that makes such names and to the
 * lookup that reads them. A key must consist of letters, digits or underscores, because the
 * lookup's pattern accepts nothing else.
 */
const tileColours = { orange, amber, green, blue, violet, pink, teal, grey }

/** The name of a picture that is one sign on a coloured tile. */
export const tileName = (glyph: Glyph, colour: keyof typeof tileColours) => `tiles/${glyph}-${colour}.png`

/**
 * The folder is joined to the name without a slash, so it must bring its own. That also lets it
 * serve as a plain prefix: 'home/food' with the key 1 gives 'home/food1', and an empty folder
 * leaves the names as they are. The drawing function runs at once for each entry and receives the
 * value alone. Most callers mark their entries as const, which keeps the values as exact sign
 * names instead of widening them to string.
 */
const all = <Value>(folder: string, entries: Record<string, Value>, draw: (value: Value) => string) =>
  Object.fromEntries(Object.entries(entries).map(([name, value]) => [folder + name, draw(value)]))

/** The pictures that the app asks for by name, without the ending. */
const icons: Record<string, string> = {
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

  ...all('home/', { empty: 'box', empty_coupon: 'ticket', refused: 'warning', noGoods: 'bag' } as const, nothing),
  no_coupon: nothing('ticket'),
  'couponcard/pushActive': nothing('flag'),
  customer_empty: nothing('box'),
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
  'mall/category': drawing(96, 96, shaded(violet, fill => box(0, 0, 96, 96, fill)) + sign('list', '#fff', 46, 25)),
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
  dagou: done,
}

/** The sign for a word in a picture's name, for the many pictures without a drawing of their own. */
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

/**
 * These are the colours for guessed pictures; grey is left out, although tiles may be asked for in
 * it by name. The position in the list counts, because the lookup turns a name into an index here.
 * Adding, removing or moving a colour therefore recolours guessed pictures all over the app. The
 * list must not become empty, since the index is a remainder by its length.
 */
const palette = [orange, amber, green, blue, violet, pink, teal]

/**
 * This has no sign and no text, so only the colours tell one backdrop from another. Both circles
 * reach past the picture on purpose of the shape: the first ends at 660 + 190 = 850 across a width
 * of 750, which leaves a soft arc in the corner instead of a full disc.
 */
const backdrop = (colours: Colours) =>
  drawing(
    750,
    420,
    shaded(colours, fill => `<rect width="750" height="420" fill="${fill}"/>`) +
      '<circle cx="660" cy="40" r="190" fill="#fff" opacity=".12"/><circle cx="90" cy="400" r="150" fill="#fff" opacity=".1"/>',
  )

/** A picture for every name: its own, or a tidy one in the same style. */
export function icon(name: string): string {
  // The match is exact, including upper and lower case, and it comes before the patterns below. A
  // name in the table can therefore contain a word such as banner or empty without being treated
  // as one of those kinds. To correct a bad guess for one name, give it an entry in the table.
  const own = icons[name]
  // An entry that holds an empty string counts as absent and falls through to the guess.
  if (own) return own
  // The name must arrive without its ending: 'tiles/cup-teal' gives cup and teal, while
  // 'tiles/cup-teal.png' does not match because of the dot. A sign whose own name contains a
  // hyphen does not match either. The empty list stands in for a failed match, so both parts are
  // then undefined and the next line is passed over.
  const [, drawn, colour] = /^tiles\/(\w+)-(\w+)$/.exec(name) ?? []
  // The casts check nothing at run time. This relies on names made by tileName, whose parameter
  // types limit the sign and the colour to known ones.
  if (drawn) return tile(drawn as Glyph, tileColours[colour as keyof typeof tileColours])
  // For 'mine/order/list' this is 'list', and for a name without a slash it is the whole name. A
  // name that ends in a slash gives an empty string, which leaves the guess to the full name.
  const [last = ''] = name.split('/').slice(-1)
  // The last part is tried first so that a folder does not drown out the more telling word.
  // 'station/comment_x' gives chat, whereas the full name would stop at station and give road. The
  // first pattern that matches wins, so special words must stand above general ones in the list.
  // The patterns carry no g flag; with it, test would remember its position and the answer would
  // depend on earlier calls. If nothing matches at all, the sign is a sparkle.
  const [, glyph = 'sparkle'] = words.find(([word]) => word.test(last)) ?? words.find(([word]) => word.test(name)) ?? []
  // Adds up the character codes and takes the remainder, so a name keeps its colour without
  // anything being stored. For 'ab' the sum is 97 + 98 = 195, and 195 % 7 = 6 picks teal. Names
  // with the same letters in another order share a colour, and an empty name gets the first one.
  const colours = palette[[...name].reduce((sum, letter) => sum + letter.charCodeAt(0), 0) % palette.length]!
  // This test comes before the other kinds, so a name with both empty and banner in it becomes an
  // empty state. It looks at the full name, which means that a folder called empty is enough. By
  // contrast, no_ counts only at the very start and _wu only at the very end. The guessed sign is
  // kept, but the colour is not used.
  if (/empty|^no_|null|nodata|nogun|_wu$/i.test(name)) return nothing(glyph)
  // The full name is passed on instead of the guessed sign, so the choice of what to show is left
  // to the banner's own code. A folder with banner in its name counts too.
  if (/banner/i.test(name)) return banner(name)
  // Only the last part is tested, so a folder called background does not turn its contents into
  // backdrops. The letters bg must end the name, apart from digits: 'pageBg2' matches and 'bg_top'
  // does not.
  if (/bg\d*$|background|_split_/i.test(last)) return backdrop(colours)
  // The test is on the guessed sign, not on the name, so any name that led to a cross or an arrow
  // ends up here. These signs are drawn plain and grey, without a coloured tile. The pattern is
  // not anchored, so a new sign whose name contains one of these words would be drawn this way as
  // well.
  if (/arrow|cross|plus|plane|search|phone|swap/.test(glyph)) return bare(glyph, grey[1])
  // What remains gets a tile. If the table has no 'mine/xyz', its last part matches no word, the
  // full name matches mine and gives the user sign, and the letter sum 835 leaves 2, which is
  // green.
  return tile(glyph, colours)
}
