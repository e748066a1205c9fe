/**
 * The settings of the build. `.env.example` lists them. The default values suit the sandbox, a local server that plays
 * the back ends. The sandbox reads this file, too. It isn't built, so its settings come from `process.env`.
 */
const env = import.meta.env ?? process.env

const read = (name: string, fallback: string): string => env[`VITE_${name}`] || fallback

/** An address, which may be written with or without a slash at its end. */
const readHost = (name: string, fallback: string): string => read(name, fallback).replace(/\/+$/, '')

/** The telephone numbers and mini programs of the sandbox. A build with real payments warns of those still in use. */
export const played = {
  HOTLINE: '400-000-9512',
  RESCUE_PHONE: '400-000-9595',
  RESCUE_MINI_APP_ID: 'wx-rescue',
  WECHAT_APP_ID: 'wx-app',
  MINI_APP_ID: 'wx-tuqi',
  TONGHENG_MINI_APP_ID: 'wx-tongheng',
  WEILAI_MINI_APP_ID: 'wx-weilai',
  LIXIANG_MINI_APP_ID: 'wx-lixiang',
  CAMPAIGN_MINI_APP_ID: 'wx-campaign',
}
/** Missing settings get the sandbox's value. Empty ones stay empty: the operator has no such number or mini program. */
const readPlayed = (name: keyof typeof played): string => env[`VITE_${name}`] ?? played[name]

const origin = readHost('BACKEND_ORIGIN', globalThis.location?.origin ?? '')

/** The host of the app back ends. */
export const backendOrigin = origin
export const configOrigin = readHost('CONFIG_ORIGIN', origin)
/** Where most pictures of the app lie. */
export const staticBase = `${origin}/html/staticXcs/`

const mallOrigin = readHost('MALL_URL', origin)
export const mallConfig = {
  apiUrl: `${mallOrigin}/`,
  chatUrl: read('CHAT_URL', origin),
  imgUrl: `${readHost('MALL_IMAGE_URL', `${mallOrigin}/image/mobile`)}/`,
  uploadMaxSize: 20,
  curLang: 'zh',
}

export const buildConfig = {
  /** The edition of the app, by its key in `editions` below. */
  system: read('EDITION', 'lq'),
  env: 'lq',
  systemName: read('SYSTEM_NAME', '澄蓝'),
  companyName: read('COMPANY_NAME', '澄蓝高速服务区'),
  childStoreWechatPay: true,
  wechatAppId: readPlayed('WECHAT_APP_ID'),
  packageName: read('PACKAGE_NAME', 'com.example.tuqi'),
}

/** The settings in which the editions differ, with their values in the usual edition. */
const usual = {
  /** The app is only the points shop, with tabs of its own. Its back end knows members by their token and phone. */
  isPointsShop: false,
  /** Goods of the points shop can be sorted; otherwise the member narrows them by a range of points. */
  sortsGoods: false,
  /** Members are told at once when they choose to pay with more points than they have. */
  refusesPointsAtOnce: false,
  /** Only members who have verified their real name can recharge, and they do so on another page (`gsrecharge`). */
  rechargesByRealName: false,
  /** The smallest and the largest amount of a recharge depend on the account. The app has a list of them. */
  limitsRecharges: false,
  /** On the recharge page, members can enter the phone number of a recommender. If false: the code of a station. */
  recommendsByPhone: false,
  /** An unused store coupon has a button that opens the goods for which it can be used. */
  opensStoreCoupons: false,
  /** An unused partner coupon has a button that opens the shops nearby. */
  opensPartnerCoupons: false,
  /** Coupons can't be spent on cigarettes. */
  excludesTobacco: false,
  ordersPerInvoice: Infinity,
  hasActivities: true,
  /** The title bar of "我的" is white from the start; otherwise only once the page is scrolled. */
  hasMineBar: false,
}

export const editions: Record<string, Partial<typeof usual>> = {
  lq: {},
  kvmr: {
    sortsGoods: true,
    rechargesByRealName: true,
    excludesTobacco: true,
    ordersPerInvoice: 5,
    hasActivities: false,
    hasMineBar: true,
  },
  qvx: { limitsRecharges: true, recommendsByPhone: true },
  zvk: { refusesPointsAtOnce: true, opensStoreCoupons: true, opensPartnerCoupons: true },
  shop: { isPointsShop: true },
  test: { opensPartnerCoupons: true },
}

export const edition = { ...usual, ...editions[buildConfig.system] }

export const appName = read('APP_NAME', '途憩')
export const appVersion = read('APP_VERSION', '1.0.69')
export const appStoreUrl = read('APP_STORE_URL', `${origin}/outside/market`)
/** The page on which the member's friends can get the app. */
export const downloadPageUrl = read('DOWNLOAD_PAGE_URL', `${origin}/get-app`)
/** What the home tab says about the goods from the region's farms. */
export const farmSlogan = read('FARM_SLOGAN', '天山好物 产地直发')
export const hotline = readPlayed('HOTLINE')
/** The address that a food order shows if its service area has neither an address nor a direction. */
export const areaAddress = read('AREA_ADDRESS', '高速公路沿线')

/** The app's own mini program, and those of partners. */
export const miniPrograms = {
  own: readPlayed('MINI_APP_ID'),
  ownName: read('MINI_APP_NAME', '途憩qz'),
  tongheng: readPlayed('TONGHENG_MINI_APP_ID'),
  weilai: readPlayed('WEILAI_MINI_APP_ID'),
  lixiang: readPlayed('LIXIANG_MINI_APP_ID'),
}
/** Road rescue: the phone number, and the mini program of the partner that comes to help. */
export const rescue = {
  phone: readPlayed('RESCUE_PHONE'),
  appId: readPlayed('RESCUE_MINI_APP_ID'),
  appName: read('RESCUE_MINI_APP_NAME', '嘉岚一键救援'),
  picture: read('RESCUE_PICTURE', `${staticBase}home/rescue.png`),
}
/** The mini program of the campaign that members are offered after they have paid for a meal. */
export const interactionCampaign = {
  appId: readPlayed('CAMPAIGN_MINI_APP_ID'),
  path: read('CAMPAIGN_MINI_PATH', ''),
  /** Members who pay at least this much for a meal, in yuan, get the offer. The back end can ask for it, too. */
  threshold: 68,
}
/** The service that makes links to the pages of mini programs. The secret needed for that stays with the service. */
export const schemeLinkUrl = read('SCHEME_LINK_URL', `${origin}/link/scheme`)
/**
 * If true, the app opens WeChat and Alipay themselves, and offers no UnionPay: that wallet needs a plug-in that no
 * browser has. If false, a page of the back ends' host stands in for every pay app.
 */
export const realPayments = read('REAL_PAYMENTS', '') === 'true'
/** The page from which members can get UnionPay's app. */
export const unionPayAppUrl = read('UNION_PAY_APP_URL', `${origin}/outside/market`)
/** The back end's id of the benefit that lorry drivers can claim. */
export const driversBenefit = read('DRIVERS_BENEFIT', '7C1E5A0D93B84F62A1D0E7F45B29C836')
/** A text that every charging code of 蔚来 contains. */
export const weilaiCodeMarker = read('WEILAI_CODE_MARKER', 'app.nio')

export const defaultPlace = {
  lat: Number(read('DEFAULT_LAT', '43.8256')),
  lng: Number(read('DEFAULT_LNG', '87.6168')),
  province: read('DEFAULT_PROVINCE', '新疆'),
  city: read('DEFAULT_CITY', '乌鲁木齐市'),
}
export const mapServiceUrl = `${readHost('MAP_SERVICE_URL', `${origin}/mapservice`)}/`
export const mapServiceKey = read('MAP_SERVICE_KEY', '')
/** The address of the map tiles, with {x}, {y} and {z} as placeholders. The tiles must use GCJ-02 coordinates. */
export const mapTileUrl = read('MAP_TILE_URL', `${origin}/tiles/{z}/{x}/{y}.svg`)

/** The letters that the back end sends in place of the digits 0 to 9 of a member's phone number. */
export const phoneLetters = read('PHONE_LETTERS', 'qwertyuiop')

/** The host of the pictures that can change without a new release of the app. */
export const fileHost = `${readHost('FILE_HOST', staticBase)}/`
/** Where the operator's agreements lie. */
export const documentOrigin = readHost('DOCUMENT_ORIGIN', origin)
/** Where the operator's form for complaints and suggestions lies. */
export const complaintsOrigin = readHost('COMPLAINTS_ORIGIN', origin)
/** What the login pages show at their top, in place of the app's own picture. */
export const loginPicture = read('LOGIN_PICTURE', '')

/** The web pages of the navigation apps. They show a place when the navigation app isn't installed. */
export const navigationPages = {
  amap: readHost('AMAP_PAGE_URL', `${origin}/outside/navigation`),
  baidu: readHost('BAIDU_PAGE_URL', `${origin}/outside/navigation`),
}

/** The agreements that members have to accept before they pay a deposit in the mall, by title. */
export const agreementUrls = {
  预售定金协议: read('PRESALE_AGREEMENT_URL', `${documentOrigin}/download/presale-agreement.html`),
  阶梯团定金协议: read('LADDER_GROUP_AGREEMENT_URL', `${documentOrigin}/download/ladder-group-agreement.html`),
}

/** The privacy policies of partners whose software the app uses or who get data from it. */
export const policyUrls = {
  map: read('MAP_POLICY_URL', `${documentOrigin}/download/partner-policy.html`),
  pay: read('PAY_POLICY_URL', `${documentOrigin}/download/partner-policy.html`),
  deviceId: read('DEVICE_ID_POLICY_URL', `${documentOrigin}/download/partner-policy.html`),
  bank: read('BANK_POLICY_URL', `${documentOrigin}/download/partner-policy.html`),
}
