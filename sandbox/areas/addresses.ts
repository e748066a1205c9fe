/*
 * Keeps the address books of the sandbox members in memory and answers the address requests of the
 * app and the mall from them. A request is first resolved to its member, and then reads or changes
 * that member's list in place. Adding and editing both go through `change`, which checks the
 * required fields and keeps the default address unique. The mall gets the same addresses in its
 * own shape. The trees of provinces, cities and districts are built from the area data of Vant,
 * once for the app and from there for the mall.
 */
import { areaList } from '@vant/area-data'
import {
  addMemberAddressApi,
  deleteMemberAddressApi,
  getAddressByIdApi,
  getCityTreeApi,
  getMemberAddressListApi,
  setDefaultAddressApi,
  updateMemberAddressApi,
} from '@/api/lzApi'
import { getMallAddresses, getMallRegions } from '@/api/mallApi'
import type { ContactAddress, MallAddress, MallRegion, Sent } from '@/types'
import { placeName } from '@/utils/text'
import { action } from '../control'
import { answer, type Call, on, Refusal, state } from '../kit'
import { isReached } from '../mall/stock'
import { member, type Member, memberOf } from '../members'
import { mallMember } from './mall'

export type Address = Sent<ContactAddress> & { id: number }

/** One address book for the app, for the mall and for the points shop. */
const book = state<{ last: number; of: Record<number, Address[]> }>(() => ({
  last: 503,
  of: {
    1: [
      {
        id: 501,
        contactName: '林晓路',
        contactPhone: '13800000001',
        provinces: '新疆维吾尔自治区',
        provincesCode: '650000',
        city: '乌鲁木齐市',
        cityCode: '650100',
        area: '天山区',
        areaCode: '650102',
        detailAddress: '人民路 12 号 3 单元 601',
        isDefault: true,
      },
      {
        id: 502,
        contactName: '林晓路（父母家，白天有人，请先打电话）',
        contactPhone: '13800000011',
        provinces: '新疆维吾尔自治区',
        provincesCode: '650000',
        city: '博尔塔拉蒙古自治州',
        cityCode: '652700',
        area: '阿拉山口市',
        areaCode: '652702',
        detailAddress: '准噶尔路 8 号',
        isDefault: false,
      },
    ],
  },
}))

/**
 * Stores the empty list it makes for a member without one, so that a later push into the result
 * lands in the book.
 */
export const addressesOf = ({ id }: Member): Address[] => (book.of[id] ??= [])

/** The member's own address that a request names. */
export function findAddress(call: Call, id = call.data.id): Address {
  // Searches only the caller's own list, so the id of somebody else's address is refused like an
  // unknown one. Ids may come as text: "501" finds 501.
  const found = addressesOf(member(call)).find(address => address.id === Number(id))
  if (!found) throw new Refusal('地址不存在')
  return found
}

/**
 * Compares objects, not ids, so `chosen` has to be the very object from the list. With a copy, no
 * address would stay the default.
 */
export function makeDefault(owner: Member, chosen: Address) {
  for (const address of addressesOf(owner)) address.isDefault = address === chosen
}

function change(owner: Member, address: Address, fields: Partial<Address>) {
  // The fields are merged into a copy and checked there, so a refused edit leaves the stored
  // address as it was. The id comes last because the fields of a request may bring their own.
  const changed = { ...address, ...fields, id: address.id }
  if (!changed.contactName || !changed.contactPhone || !changed.provincesCode) throw new Refusal('请完善地址信息')
  Object.assign(address, changed)
  if (address.isDefault) makeDefault(owner, address)
}

export function addAddress(owner: Member, fields: Partial<Address>) {
  // The number is taken before the fields are checked, so a refused address leaves a gap: if the
  // first one, 504, is refused, the next is 505.
  const added = { id: ++book.last }
  // Runs before the push. If the new address is to be the default, `makeDefault` clears the flag
  // on the stored ones, and the new one keeps its own.
  change(owner, added, fields)
  addressesOf(owner).push(added)
}

export const editAddress = (call: Call, fields: Partial<Address>) => change(member(call), findAddress(call), fields)

export function deleteAddress(call: Call) {
  const list = addressesOf(member(call))
  // `findAddress` throws for an unknown id before `splice` runs. An index of -1 would remove the
  // last address instead.
  list.splice(list.indexOf(findAddress(call)), 1)
}

on(getMemberAddressListApi, call => addressesOf(member(call)))

on(getAddressByIdApi, call => findAddress(call))

on(addMemberAddressApi, call => {
  addAddress(member(call), call.data)
  return answer({ msg: '新增成功' })
})

on(updateMemberAddressApi, call => {
  editAddress(call, call.data)
  return answer({ msg: '保存成功' })
})

on(setDefaultAddressApi, call => makeDefault(member(call), findAddress(call)))

on(deleteMemberAddressApi, deleteAddress)

export const mallAddressesOf = (who: Member): Sent<MallAddress>[] =>
  addressesOf(who).map(address => ({
    addressId: address.id,
    memberName: address.contactName,
    dealMobile: String(address.contactPhone),
    addressAll: placeName([address.provinces, address.city, address.area]),
    detailAddress: address.detailAddress,
    cityCode: address.cityCode,
    districtCode: address.areaCode || 0,
    isDefault: address.isDefault ? 1 : 0,
    deliver: isReached(address.areaCode),
  }))

on(getMallAddresses, call => mallAddressesOf(mallMember(call)))

/**
 * Picks the entries of a code table by the start of their codes. In 650102, the first two digits
 * lead to the province 650000 and the first four to the city 650100, so '6501' finds the districts
 * of that city.
 */
const named = (list: Record<string, string>, start: string) =>
  Object.entries(list)
    .filter(([code]) => code.startsWith(start))
    .map(([code, name]) => ({ code, name }))

const MACAO = '820000'

/** One province comes without cities. */
const tree = named(areaList.province_list, '').map(province => ({
  ...province,
  citys: named(province.code === MACAO ? {} : areaList.city_list, province.code.slice(0, 2)).map(city => ({
    ...city,
    areas: named(areaList.county_list, city.code.slice(0, 4)),
  })),
}))

on(getCityTreeApi, () => tree)

/**
 * Goes down from provinces through `citys` to `areas`, and ends at a place with neither or with a
 * name in `undivided`. That list is defined further down, so this can only be called once the
 * module has loaded, as the handler does.
 */
const regions = (
  list: { code: string; name: string; citys?: typeof list; areas?: typeof list }[],
): Sent<MallRegion>[] =>
  list.map(({ code, name, citys, areas }) => ({
    regionCode: code,
    regionName: name,
    children: undivided.includes(name) ? [] : regions(citys ?? areas ?? []),
  }))

/** Cities without districts. */
const undivided = ['东莞市', '中山市', '嘉峪关市', '儋州市']

on(getMallRegions, () => regions(tree))

action('Mall', 'addFarAddress', 'An address outside Xinjiang, where no fresh fruit is sent', data => {
  const { phone = '13800000001' } = data
  const who = memberOf(phone)
  if (!who) throw new Refusal('There is no such member.')
  // The address isn't made the default, so the member's present choice stays.
  addAddress(who, {
    contactName: who.name,
    contactPhone: phone,
    provinces: '北京市',
    provincesCode: '110000',
    city: '北京市',
    cityCode: '110100',
    area: '朝阳区',
    areaCode: '110105',
    detailAddress: '建国路 88 号',
    isDefault: false,
  })
  return `${who.name} has an address in 北京市朝阳区.`
})
