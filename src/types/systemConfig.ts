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

/** A link that the remote configuration defines, for instance to a page or a mini program. */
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

/** A box with a heading. A tap on the box opens a page. */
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

/** The settings of a block on the member's page. Each kind of block reads only some of them. */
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
  /**
   * Whether the `default` or the `charge` settings apply. With `charge`, the block of cars shows the cars that the
   * member has in the charging network.
   */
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
  /** True when a member who claims a lottery's prize has to give name and identity card. */
  addressInformation?: boolean
  /** Replaces the app's own tabs above the member's coupons. */
  couponFilterHeader?: {
    statusList?: { name?: string; basename?: string; value?: Numeric }[]
    /** The label of the tab for each kind of coupons. */
    typeObj?: Record<string, string>
  }
  /** True when members can pay lower prices for charging. */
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

/** The remote configuration. In an older form, the fields of `config` are at the top level. */
export interface SystemConfig extends ConfigPart {
  center?: Record<string, string>
  config?: ConfigPart
  versionLastTime?: string
}
