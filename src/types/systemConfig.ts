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
  append?: string
  authentication?: string[]
  miniProgramConfig?: MiniProgram
}

export interface CenterUserBlock {
  mode?: string
  type?: string
  default?: {
    title?: string
    color?: string
    fontSize?: string
    list?: LinkItem[]
    funs?: { title?: string; color?: string; fontSize?: string; list?: LinkItem[] }
    right?: { text?: string }
  }
}

export interface CenterUser {
  userInfo?: { mode?: string; show?: boolean; default?: { growthValue?: boolean; setting?: boolean } }
  userCard?: { default?: { balance?: { url?: string } } }
  customs?: CenterUserBlock[]
}

export interface Settings {
  mallSwitch?: Numeric
  versionLastTime?: Numeric
  customerPhone?: string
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
