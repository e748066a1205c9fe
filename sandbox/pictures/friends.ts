/*
 * Composes finished SVG pictures from reusable parts and collects them in one record, keyed by
 * path-like names. Parts such as `packet`, `friends` and `crate` are drawn around their own
 * origin, and `at` then places and scales them inside a layout such as `scene` or `guide`.
 * Everything in the record is built once, while the module loads, so the parts and layouts it uses
 * have to be declared above it. The values are complete documents and cannot serve as parts of
 * another layout.
 */
import {
  amber,
  at,
  blue,
  box,
  type Colours,
  disc,
  downwards,
  drawing,
  green,
  label,
  line,
  orange,
  pink,
  shaded,
  shape,
  sign,
  teal,
  times,
  toButton,
  violet,
} from './drawing'
import type { Glyph } from './glyphs'

/**
 * As in the other pairs, the first colour is where the gradient starts: at the top in a `scene`,
 * and at the upper left where no direction is given.
 */
const festive: Colours = ['#ff7a45', '#e8381f']
/** The second colour is that of the pages below the picture. */
const warm: Colours = ['#ee4424', '#ff9a5c']
const gold: Colours = ['#ffe39a', '#f5b53c']

/**
 * Goes in as the `more` of a `label`. It has to be a style: `label` already writes a `text-anchor`
 * attribute, a second one would make the markup invalid, and a style overrides the attribute. The
 * x of the label is then its left edge instead of its middle.
 */
const left = 'style="text-anchor:start"'

/**
 * Scatters dots without chance, so a picture is the same on every load.
 */
const dots = (width: number, height: number) =>
  times(18, index => {
    // The remainders wrap the steps back into the area: at 750 by 420, index 4 gives x 844 - 750 =
    // 94 and y 388. Neither step shares a factor with the sizes used here, so the dots don't fall
    // on each other.
    const [x, y] = [(index * 211) % width, (index * 97) % height]
    // The words of a `scene` stand here.
    if (x < 430 && y > 80 && y < 240) return ''
    // The radii cycle through 4, 7, 10 and 13.
    return disc(x, y, 4 + (index % 4) * 3, '#ffe39a', 'opacity=".55"')
  })

/** A red packet, 120 × 150. */
const packet =
  shaded(['#ff6a50', '#d9271a'], fill => box(0, 0, 120, 150, fill, 14), downwards) +
  shape('M0 14A14 14 0 0 1 14 0h92a14 14 0 0 1 14 14v30C84 74 36 74 0 44Z', '#ff8a6e') +
  shaded(gold, fill => disc(60, 66, 22, fill)) +
  label('福', 60, 76, 26, '#c9271c')

/**
 * A present 120 wide that ends at y 112, with its bow above y 30. The lid follows the body and
 * overlaps it by 6, from y 50 to 56, which hides the seam. The ribbon is 20 wide from x 50, so it
 * stays centred on 60, where the bow starts.
 */
const crate = (colours: Colours) =>
  shaded(colours, fill => box(8, 50, 104, 62, fill, 8), downwards) +
  box(50, 50, 20, 62, '#ffe39a') +
  shaded(colours, fill => box(0, 30, 120, 26, fill, 8)) +
  box(50, 30, 20, 26, '#fff0c4') +
  line('M60 30C46 2 22 14 36 28M60 30c14-28 38-16 24-2', '#ffe39a', 7)

/** Two who stand side by side, 200 × 130. */
const friends =
  disc(66, 38, 28, '#ffd9bd') +
  shape('M14 130c0-38 22-56 52-56s52 18 52 56Z', '#fff') +
  disc(140, 44, 25, '#f6c7a2') +
  shape('M94 130c2-34 20-50 46-50s46 18 46 50Z', '#ffe39a')

/** A large picture for the top of a page, or for a whole page. */
const scene = (height: number, colours: Colours, title: string, text: string, more: string) =>
  drawing(
    750,
    height,
    shaded(colours, fill => box(0, 0, 750, height, fill), downwards) +
      disc(690, 60, 190, '#fff', 'opacity=".1"') +
      disc(30, 330, 150, '#fff', 'opacity=".08"') +
      dots(750, Math.min(height, 420)) +
      label(title, 52, 150, 62, '#fff', left) +
      label(text, 54, 206, 29, '#fff', left) +
      more,
  )

/**
 * A coupon of 330 by 156 whose sides are notched between y 60 and 96; the sweep flag 0 in those
 * two arcs makes them curve inwards. The dotted line at x 128 parts the amount, centred on 66,
 * from the words, which start at 148. Nothing wraps or shrinks, so long words would run over the
 * edge. In a picture 686 wide, two fit side by side at x 6 and 350, ending at 336 and 680.
 */
const ticket = (x: number, y: number, amount: string, text: string) =>
  at(
    x,
    y,
    1,
    shape(
      'M16 0h298a16 16 0 0 1 16 16v44a18 18 0 0 0 0 36v44a16 16 0 0 1-16 16H16a16 16 0 0 1-16-16V96a18 18 0 0 0 0-36V16A16 16 0 0 1 16 0Z',
      '#fff3ec',
    ) +
      label(`￥${amount}`, 66, 96, 46, '#e0342b') +
      line('M128 24v108', '#ffc9b5', 3, 'stroke-dasharray="2 12"') +
      label(text, 148, 74, 28, '#5c2a14', left) +
      label('注册当日可用', 148, 112, 22, '#8a5a44', left),
  )

/**
 * Has no background of its own, so its white and pale words need something dark behind them. All
 * parts are centred on x 375: the friends are 200 × 1.3 = 260 wide and start at 245, the present
 * is 120 × 1.5 = 180 wide and starts at 285. A change of scale needs a new x to match.
 */
const guide = (title: string, text: string) =>
  drawing(
    750,
    1200,
    at(245, 260, 1.3, friends) +
      toButton +
      label(title, 375, 560, 60, '#fff') +
      label(text, 375, 636, 36, '#ffe39a') +
      at(285, 720, 1.5, crate(festive)),
  )

/**
 * The sign is 48 wide and starts at 24, which leaves 24 on each side of the 96. Its y is left out
 * and so equals x.
 */
const tile = (glyph: Glyph, colours: Colours) =>
  drawing(96, 96, shaded(colours, fill => disc(48, 48, 44, fill)) + sign(glyph, '#fff', 48, 24))

/** What an activity shows in a list, and above its own page. */
const activity = (glyph: Glyph, colours: Colours) =>
  drawing(
    400,
    400,
    shaded(colours, fill => box(0, 0, 400, 400, fill)) +
      disc(330, 70, 130, '#fff', 'opacity=".13"') +
      disc(200, 190, 112, '#fff', 'opacity=".2"') +
      sign(glyph, '#fff', 130, 135, 125, { weight: 1.6 }),
  )

/**
 * Spreads the names evenly over a picture 686 wide, with the first and last `from` away from its
 * edges. It needs at least two names, because the spacing divides by their count less one.
 */
const steps = (names: string[], colour: string, from: number) =>
  names
    .map((name, index) => {
      // Three names with `from` 110 lie (686 - 220) / 2 = 233 apart, at x 110, 343 and 576.
      const x = from + (index * (686 - 2 * from)) / (names.length - 1)
      // The dotted link leads in from the step before, so the first has none. Its offsets are
      // fixed and suit a spacing of 233: for x 343 it runs from 193 to 261, between discs that end
      // at 146 and begin at 307. Other counts or margins need other offsets.
      const way = index ? line(`M${x - 150} 56h68`, '#ffc0a6', 5, 'stroke-dasharray="1 13"') : ''
      return (
        way + disc(x, 56, 36, colour) + label(String(index + 1), x, 70, 38, '#fff') + label(name, x, 134, 26, '#5c2a14')
      )
    })
    .join('')

/**
 * `place` is a single character at size 27, which fits the pale inner disc, 40 across.
 */
const medal = (colours: Colours, place: string) =>
  drawing(
    60,
    60,
    shaded(colours, fill => disc(30, 30, 27, fill)) + disc(30, 30, 20, '#ffffff55') + label(place, 30, 40, 27, '#fff'),
  )

const cutTitle = '好友砍一刀 加油更划算'

/**
 * A `scene` is always 750 wide and keeps its words at the left, so its extra part goes to the
 * right or below them: friends at x 500 and scale 1 end at 700. In the taller ones they stand
 * lower and near the middle, as at 225 with scale 1.5, which ends at 525.
 */
export const friendPictures = {
  'couponcard/top': scene(420, festive, '邀好友 赚佣金', '好友每笔消费，你都有奖励', at(500, 190, 1, friends)),
  'couponcard/push': guide('邀请好友一起参与', '好友消费或充值，你得佣金'),
  'activities/common/know': guide('快去分享给好友', '人越多，优惠越大'),
  'couponcard/tuiguang': tile('flag', violet),
  'couponcard/yaoqing': tile('family', amber),
  'couponcard/shouyi': tile('wallet', pink),
  'couponcard/share': tile('share', blue),
  'couponcard/oil': tile('fuel', teal),
  'couponcard/score': tile('coin', orange),
  'couponcard/data': tile('list', amber),
  'couponcard/horn': tile('bell', green),
  'referral/fuel': activity('fuel', orange),
  'referral/food': activity('bowl', amber),
  'referral/road': activity('car', blue),
  'referral/card': activity('card', violet),
  'referral/driver': activity('truck', teal),
  'referral/banner1': scene(491, festive, '邀好友 赚佣金', '佣金上不封顶，随邀随得', at(420, 250, 1.3, friends)),
  'referral/banner2': scene(491, violet, '充值返现 2%', '好友再邀好友，再返 1%', at(470, 250, 1.4, packet)),

  'member/invitation/share': tile('share', orange),
  'member/invitation/aixin': tile('heart', pink),
  'member/invitation/woman': tile('user', violet),
  'member/invitation/xiaofei': tile('bag', amber),
  'member/invitation/sharetop': drawing(
    702,
    150,
    shaded(['#ffe9d2', '#ffd3b8'], fill => box(0, 0, 702, 150, fill), 'x2="1"') +
      at(50, 26, 0.85, crate(festive)) +
      at(560, 22, 0.7, packet) +
      dots(702, 150),
  ),
  'clientapp/member/invitation/packet': drawing(134, 110, at(33, 4, 0.68, packet)),
  'clientapp/member/invitation/giftbox': drawing(134, 110, at(17, 4, 0.85, crate(festive))),

  'share/topBg': scene(560, festive, '邀请好友', '好友注册，你得80积分', at(440, 190, 1.3, friends)),
  'share/shareStep1': drawing(686, 160, steps(['分享链接', '好友下载注册', '获得积分'], '#ff6a3a', 110)),
  'share/shareStep2': drawing(600, 250, ticket(0, 60, '15', '餐饮优惠券') + at(350, 30, 1.5, crate(festive))),
  'share/couponDetail': scene(480, festive, '新人专享礼包', '注册即送，当天可用', at(500, 200, 1.3, crate(pink))),
  'share/couponList': drawing(
    686,
    360,
    ticket(6, 10, '15', '餐饮优惠券') +
      ticket(350, 10, '5', '咖啡优惠券') +
      ticket(6, 190, '10', '特产优惠券') +
      ticket(350, 190, '3', '便利店券'),
  ),

  'activities/groupBooking/background': drawing(
    750,
    620,
    shaded(['#ff5a3a', '#ff9a5c'], fill => box(0, 0, 750, 620, fill), downwards) +
      disc(660, 60, 200, '#fff', 'opacity=".1"') +
      disc(60, 420, 170, '#fff', 'opacity=".08"') +
      dots(750, 420),
  ),
  'activities/groupBooking/logo': drawing(
    600,
    200,
    label('好友拼团充值', 300, 96, 76, '#fff6dc', 'letter-spacing="4"') +
      label('人越多，红包越大', 300, 164, 34, '#fff'),
  ),
  'activities/groupBooking/redbag': drawing(120, 150, packet),
  'groupBooking/redbag': drawing(120, 150, packet),
  'activities/groupBooking/openDetail1': scene(
    620,
    warm,
    '开团领红包',
    '充值返现，好友同享',
    at(470, 220, 1.5, packet),
  ),
  'activities/groupBooking/openDetail2': scene(
    620,
    warm,
    '开团领大礼',
    '红包积分抽奖，好友同享',
    at(450, 230, 1.6, crate(pink)),
  ),
  'activities/groupBooking/joinOpen': scene(782, warm, '全民来参团', '一起抢福利', at(225, 400, 1.5, friends)),
  'activities/groupBooking/toRecharge': drawing(400, 240, at(80, 30, 1.2, packet) + at(220, 70, 1.1, crate(festive))),
  'activities/groupBooking/li': tile('gift', pink),
  'activities/groupBooking/qian': tile('wallet', amber),

  'activities/cut/listbg1': scene(420, warm, '好友帮忙砍价', '加油订单，砍多少返多少', at(520, 180, 1.2, crate(pink))),
  'activities/cut/listbg2': drawing(
    750,
    160,
    shaded(['#ee442400', '#ee442466'], fill => box(0, 0, 750, 160, fill), downwards),
  ),
  'activities/cut/invite1': scene(700, warm, cutTitle, '先选订单，再召唤小伙伴', at(250, 280, 1.3, friends)),
  'activities/cut/invite2': scene(700, warm, cutTitle, '砍价进行中，越多人越快', at(250, 280, 1.3, friends)),
  'activities/cut/help2': scene(700, warm, '帮好友砍一刀', '举手之劳，加油更省', ''),
  'cut/stationhead': activity('fuel', teal),
  'activities/shareCollect/guan': medal(gold, '冠'),
  'activities/shareCollect/ya': medal(['#cfd6e2', '#94a1b6'], '亚'),
  'activities/shareCollect/ji': medal(['#e8b48f', '#b97647'], '季'),
}
