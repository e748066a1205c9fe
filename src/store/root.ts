/*
 * Holds state that the whole app shares and keeps part of it in the phone's storage. The store
 * starts from the saved record where that has a value, and otherwise from defaults. Later changes
 * go through `setStore`, which replaces one key in memory and, if `persisted` lists it, in the
 * saved record too.
 */
import { defineStore } from 'pinia'
import { getStorage, setStorage } from '@/platform/storage'
import { staticBase } from '@/settings'
import type {
  CenterUser,
  ConfigPart,
  Data,
  LocationRecord,
  MemberInfo,
  Numeric,
  ServiceAreaRecord,
  Settings,
  TabBarItem,
  Theme,
  VirtualCard,
} from '@/types'

interface AppIds {
  appid?: string
  isv?: string
}

interface RootState {
  vuex_config: ConfigPart
  vuex_isv: Numeric | 0
  vuex_tabbar: TabBarItem[]
  vuex_pages: { centerUser?: CenterUser }
  vuex_pic: Record<string, string>
  vuex_static_xcs: string
  vuex_theme: Theme
  vuex_settings: Settings
  vuex_paySettings: NonNullable<ConfigPart['paySettings']>
  vuex_appid: AppIds
  vuex_invitation_code: string
  vuex_invitation_ident: string
  vuex_user: MemberInfo
  vuex_isInternal: boolean
  vuex_token: string
  vuex_customer_user: Data
  vuex_customer_token: string
  vuex_vcard: VirtualCard
  vuex_tarbarCurrent: number
  vuex_updatephone_countdown: number
  vuex_location: LocationRecord
  vuex_home_location: LocationRecord
  vuex_station: Data
  vuex_serviceArea: ServiceAreaRecord
  vuex_goods: Data
  vuex_openid: string
  vuex_pays: Data[]
}

/**
 * `satisfies` rejects a name that `RootState` lacks. `setStore` changes a key that isn't listed
 * here in memory only, so the new value is lost on a reload.
 */
const persisted = [
  'vuex_user',
  'vuex_home_location',
  'vuex_token',
  'vuex_customer_token',
  'vuex_customer_user',
  'vuex_openid',
  'vuex_appid',
  'vuex_tarbarCurrent',
  'vuex_updatephone_countdown',
] as const satisfies (keyof RootState)[]

/**
 * The key ends with the stored `clientDataAppid`, so each such value has a record of its own.
 * Without one, the key is plain `tuqiData`.
 */
const recordKey = () => `tuqiData${getStorage<string>('clientDataAppid') ?? ''}` as const
/** The part of this store that the phone keeps. It is read anew each time: another tab may have changed it. */
export const readRecord = () => getStorage<Partial<RootState>>(recordKey()) ?? {}

/**
 * Pinia calls this when the store is first used. `||` also replaces saved values that are empty or
 * zero: a countdown saved as 0 starts at 60. A saved user without an `id` becomes `{}`.
 */
function startState(): RootState {
  const record = readRecord()
  return {
    vuex_config: {},
    vuex_isv: 0,
    vuex_tabbar: [],
    vuex_pages: {},
    vuex_pic: {},
    vuex_static_xcs: staticBase,
    vuex_theme: {
      primarybg: '#F5F5F5',
      primary: '#FF6E0D',
      primary2: '#FFF2E8',
      success: '#FF790D',
      info: '#FF790D',
      warning: '#FF790D',
      error: '#FF790D',
    },
    vuex_settings: {},
    vuex_paySettings: {},
    vuex_appid: record.vuex_appid || {},
    vuex_invitation_code: '',
    vuex_invitation_ident: '',
    vuex_user: record.vuex_user?.id ? record.vuex_user : {},
    vuex_isInternal: !!record.vuex_user?.isInsideUser,
    vuex_token: record.vuex_token || '',
    vuex_customer_user: record.vuex_customer_user || {},
    vuex_customer_token: record.vuex_customer_token || '',
    vuex_vcard: {},
    vuex_tarbarCurrent: record.vuex_tarbarCurrent || 0,
    vuex_updatephone_countdown: record.vuex_updatephone_countdown || 60,
    vuex_location: {},
    vuex_home_location: record.vuex_home_location || {},
    vuex_station: {},
    vuex_serviceArea: record.vuex_serviceArea || {},
    vuex_goods: {},
    vuex_openid: '',
    vuex_pays: [],
  }
}

export const useRootStore = defineStore('root', { state: startState })

/** Use only this function to change the root store. It also saves the keys in `persisted` to the phone's storage. */
export function setStore<Key extends keyof RootState>(name: Key, value: RootState[Key]): void {
  // The function form swaps the whole value. `$patch` with an object would merge plain objects, so
  // setting `vuex_user` to `{}` would leave the former member's fields in place.
  useRootStore().$patch(state => void Object.assign(state, { [name]: value }))
  // The record is read again just before it is written, so that changes another tab has made to
  // other keys survive.
  if ((persisted as readonly string[]).includes(name)) setStorage(recordKey(), { ...readRecord(), [name]: value })
}
