import type { Data, Numeric } from './wire'

export interface MiniProgram {
  appId?: string
  path?: string
  extraData?: Data
}

export interface TabBarItem {
  name?: string
  url?: string
  path?: string
  activeIcon?: string
  inactiveIcon?: string
  mode?: Numeric
  isPopup?: boolean
  miniProgramConfig?: MiniProgram
  noTabbar?: boolean
  defaultHome?: boolean
}

export interface Theme {
  primarybg?: string
  primary?: string
  primary2?: string
  success?: string
  info?: string
  warning?: string
  error?: string
  tabbarBgColor?: string
}

/** An entry that a configured block offers: a page or a mini program. */
export interface LinkItem {
  name?: string
  icon?: string
  img?: string
  type?: Numeric
  url?: string
  /** The mini program that an entry of type 4 opens. */
  appid?: string
  append?: string
  authentication?: string[]
  miniProgramConfig?: MiniProgram
}

/** A box with a heading that leads somewhere. */
export interface ConfiguredBox extends LinkItem {
  title?: string
  subTitle?: string
  background?: string
  color?: string
}

export interface ActivityTile extends LinkItem {
  title?: string
  subTitle?: string
  titleColor?: string
  subTitleColor?: string
  backgroundColor?: string
  iconConfig?: { url?: string; width?: string; height?: string }
}

/** What the blocks of the member's page read; each kind has its own few of these. */
export interface BlockSettings extends LinkItem {
  title?: string
  color?: string
  fontSize?: string
  list?: (LinkItem & { bannerimg?: string })[]
  left?: { icon?: string; text?: string }
  right?: LinkItem & { text?: string }
  funs?: { title?: string; color?: string; fontSize?: string; list?: LinkItem[] }
  activity?: { list?: ActivityTile[] }
  invitation?: ConfiguredBox
  sign?: ConfiguredBox
}

export interface CenterUserBlock {
  /** Names the settings that hold, and for the cars also the back end. */
  mode?: string
  type?: string
  default?: BlockSettings
  charge?: BlockSettings
}

export interface CenterUser {
  userInfo?: {
    mode?: string
    show?: boolean
    color?: string
    default?: { growthValue?: boolean; setting?: boolean }
  }
  userCard?: { default?: { balance?: { url?: string } } }
  customs?: CenterUserBlock[]
}

export interface Settings {
  mallSwitch?: Numeric
  versionLastTime?: Numeric
  customerPhone?: string
  customerServiceHours?: string[]
  userProfileCustomerPhone?: { label?: string; value?: string }[]
  registerForms?: {
    privacyAgreementUrl?: string
    userAgreementUrl?: string
    data?: unknown[]
    userAgreement?: boolean
    oilList?: unknown[]
    privacyAgreement?: boolean
    oneLoginBtn?: boolean
  }
  virtualName?: string
  /** Whether a lottery's prizes are claimed with name and identity card. */
  addressInformation?: boolean
  /** Other states and names of kinds for the wallet of coupons. */
  couponFilterHeader?: {
    statusList?: { name?: string; basename?: string; value?: Numeric }[]
    typeObj?: Record<string, string>
  }
  /** Whether charging costs members less. */
  chargeMembership?: boolean
  invoiceMaxMoney?: Numeric
  invoiceMinMoney?: Numeric
  [name: string]: unknown
}

export interface ConfigPart {
  settings?: Settings
  pages?: { centerUser?: CenterUser }
  pic?: Record<string, string>
  tabbar?: { h5?: TabBarItem[]; wechart?: TabBarItem[]; alipay?: TabBarItem[] }
  theme?: { h5?: Theme; wechart?: Theme; alipay?: Theme }
  paySettings?: { apppay_mini_program_version?: string; confirm_mini_program_version?: string }
  isv?: { h5?: Numeric; wechart?: Numeric; alipay?: Numeric }
}

/** The remote configuration; an older form has the fields of `config` at its top. */
export interface SystemConfig extends ConfigPart {
  center?: Record<string, string>
  config?: ConfigPart
  versionLastTime?: string
}
