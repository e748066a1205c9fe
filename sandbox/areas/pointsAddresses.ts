/*
 * Serves the points shop's address pages from the same address book as the rest of the app, and
 * reads addresses out of pasted text. Addresses are translated in both directions, since the shop
 * joins province, city and county with commas while the book keeps them in separate fields. For
 * pasted text, phone numbers and labels are cut out first, then a name and a county are looked
 * for, and what follows the county becomes the detailed address. The region lists of Vant serve
 * both parts.
 */
import { areaList } from '@vant/area-data'
import {
  addAddress as add,
  deleteAddress as remove,
  editAddress as edit,
  getAddress,
  getAddressList,
  resolveAddress,
  updateDefaultAddress,
} from '@/api/shopApi'
import type { FoundAddress, Sent, ShopAddress } from '@/types'
import { type Call, on } from '../kit'
import { member } from '../members'
import {
  addAddress,
  type Address,
  addressesOf,
  deleteAddress,
  editAddress,
  findAddress,
  makeDefault,
} from './addresses'

/** An address of the member's as the points shop has it. */
export const shopAddress = (address: Address): Sent<ShopAddress> => ({
  id: address.id,
  linkName: address.contactName,
  linkPhone: address.contactPhone,
  region: [address.provinces, address.city, address.area].filter(Boolean).join(),
  regionCode: [address.provincesCode, address.cityCode, address.areaCode].filter(Boolean).join(),
  address: address.detailAddress,
  status: address.isDefault ? 1 : 0,
})

const { province_list: provinces, city_list: cities, county_list: counties } = areaList

/**
 * Takes the codes of province, city and county in this order, as in `220000,220100,220104`, and
 * looks up their names. A missing code becomes an empty string and its name `undefined`.
 */
function regionOf(codes: string): Partial<Address> {
  const [provincesCode = '', cityCode = '', areaCode = ''] = codes.split(',')
  const names = { provinces: provinces[provincesCode], city: cities[cityCode], area: counties[areaCode] }
  return { ...names, provincesCode, cityCode, areaCode }
}

/** Without codes the region stays what it was. */
const fieldsOf = ({ data: { name, phone, address, status, regionCode } }: Call): Partial<Address> => ({
  contactName: name,
  contactPhone: phone,
  detailAddress: address,
  isDefault: Number(status) === 1,
  ...(regionCode && regionOf(regionCode)),
})

/** The newest first. */
on(getAddressList, call => addressesOf(member(call)).map(shopAddress).toReversed())
on(getAddress, call => shopAddress(findAddress(call)))
// `add`, `edit` and `remove` are the shop's API functions, renamed on import because the address
// book has functions with the same names.
on(add, call => addAddress(member(call), fieldsOf(call)))
on(edit, call => editAddress(call, fieldsOf(call)))
on(remove, deleteAddress)
on(updateDefaultAddress, call => makeDefault(member(call), findAddress(call)))

const between = /[\s,，、;；:：。]+/
const labels = /收货人|收件人|姓名|联系电话|手机号码?|电话|所在地区|详细地址|收货地址|地址/g

/** How people write the name of a region. */
const short = (name: string) =>
  name.replace(/(维吾尔|壮族|回族)?自治区$|(蒙古|哈萨克|回族|柯尔克孜)?自治州$|[省市]$/, '')

/**
 * Place names can look like names of people: 乌鲁木齐 has four Chinese characters. It is part of 乌鲁木齐市
 * in this list, so `isPerson` turns it down.
 */
const regions = [provinces, cities, counties].flatMap(list => Object.values(list))
const isPerson = (word: string) =>
  /^(\p{Script=Han}{2,4}|\p{Script=Han}+(·\p{Script=Han}+)+)$/u.test(word) &&
  !/[路街道巷村镇乡号楼栋室]$/.test(word) &&
  !regions.some(region => region.includes(word))

/**
 * Finds the county in the text of an address. If several fit, takes the one whose city and province are also in the text,
 * and of those the one with the longest name.
 */
function countyIn(text: string): { code: string; end: number } | undefined {
  const found = Object.entries(counties)
    .filter(([, name]) => text.includes(name))
    .map(([code, name]) => {
      // The first two digits of a county's code name the province and the first four the city:
      // 220104 leads to 220100 and 220000.
      const around = [cities[`${code.slice(0, 4)}00`], provinces[`${code.slice(0, 2)}0000`]]
      // For 吉林省长春市朝阳区, the 朝阳区 of 长春 finds its city and province and ranks 2 * 10 + 3 = 23. The
      // one in 北京 finds neither and ranks 3.
      const fitting = around.filter(region => region && text.includes(short(region))).length
      return { code, end: text.indexOf(name) + name.length, rank: fitting * 10 + name.length }
    })
  // Undefined if the text names no county. Among equal ranks the lower code wins, as the sort is
  // stable and the keys come in ascending order.
  return found.toSorted((one, other) => other.rank - one.rank)[0]
}

function read(text: string): Sent<FoundAddress> {
  // Also takes numbers in groups, such as 138-0000-0000 or 138 0000 0000, from which the next line
  // strips all but the digits.
  const phone = /1[3-9]\d(?:[- ]?\d{4}){2}/g
  const mobile = (text.match(phone) ?? []).map(number => number.replace(/\D/g, ''))
  // Commas take the place of numbers and labels, so that the words on both sides don't grow
  // together. The numbers are read before this, since they are gone afterwards.
  const words = text.replace(phone, '，').replace(labels, '，')
  const name = words.split(between).find(isPerson) ?? ''
  // Searches `words` and not `text`, because `end` is used below to slice `words`, and the two
  // differ in length.
  const county = countyIn(words)
  if (!county) return { name, mobile, address: '' }
  const { code, end } = county
  const {
    provinces,
    city = '',
    cityCode,
    area,
  } = regionOf([`${code.slice(0, 2)}0000`, `${code.slice(0, 4)}00`, code].join())
  // The name is removed because it may stand behind the address. Spaces don't split here, so those
  // inside an address stay, while punctuation and line breaks become spaces.
  const address = words
    .slice(end)
    .replace(name, '')
    .split(/[,，、;；:：。\n]+/)
    .join(' ')
    .trim()
  // `pCode` is the code of the city, the parent of the county in `code`.
  return { xzq: { pCode: cityCode, code, fullName: [provinces, city, area].join() }, name, mobile, address }
}

// Without a county, a name or a number the answer is an empty list, not an entry with empty
// fields.
on(resolveAddress, ({ data }) => {
  const found = read(String(data.address ?? ''))
  return found.xzq || found.name || found.mobile?.length ? [found] : []
})
