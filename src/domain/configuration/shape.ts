import type { BlockSettings, ConfigPart, LinkItem } from '@/types'

const miniProgramConfig = { appId: '', path: '' }
const link: LinkItem = { name: '', icon: '', img: '', url: '', append: '', authentication: [''], miniProgramConfig }
const settings: BlockSettings = {
  ...link,
  title: '',
  list: [{ ...link, bannerimg: '' }],
  left: { icon: '', text: '' },
  right: link,
  funs: { list: [link] },
  activity: { list: [{ ...link, iconConfig: {} }] },
  invitation: link,
  sign: link,
}

/**
 * Samples of the texts, records and lists that the app reads in a configuration. `fitting` compares the configuration
 * with them, and leaves out fields of another type. It keeps all fields without a sample, such as switches and numbers.
 */
export const shape: ConfigPart = {
  settings: {
    customerPhone: '',
    customerServiceHours: [''],
    userProfileCustomerPhone: [{ value: '' }],
    registerForms: { privacyAgreementUrl: '', userAgreementUrl: '' },
    virtualName: '',
  },
  pages: {
    centerUser: {
      userInfo: {},
      userCard: { default: { balance: { url: '' } } },
      customs: [{ mode: '', type: '', default: settings, charge: settings }],
    },
  },
  pic: {},
  tabbar: { h5: [{ name: '', url: '', path: '', activeIcon: '', inactiveIcon: '', miniProgramConfig }] },
  theme: {
    h5: { primarybg: '', primary: '', primary2: '', success: '', info: '', warning: '', error: '', tabbarBgColor: '' },
  },
  paySettings: { apppay_mini_program_version: '', confirm_mini_program_version: '' },
  isv: {},
}
