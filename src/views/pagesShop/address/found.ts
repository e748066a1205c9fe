import type { FoundAddress, WechatAddress } from '@/types'

/** The fields with which an address fills the form. `codes` are those of province, city and county. */
export interface FoundFields {
  name?: string
  phone?: string
  region: string
  address?: string
  codes: string[]
}

/** The first two digits of a county's code stand for its province, the first four for its city. */
const provinceOf = (code: string) => `${code.slice(0, 2)}0000`
const cityOf = (code: string) => `${code.slice(0, 4)}00`

/** The region of an address from WeChat, which gives only the county's code. Province and city follow from it. */
export function regionOfWechat({ provinceName, cityName, countyName, nationalCode = '' }: WechatAddress) {
  return {
    region: [provinceName, cityName, countyName].filter(Boolean).join(),
    codes: [provinceOf(nationalCode), cityOf(nationalCode), nationalCode],
  }
}

/** Reads the answer of the address recognition. Undefined if it has found no region. */
export function readFound({ xzq, name = '', mobile = [], address = '' }: FoundAddress = {}): FoundFields | undefined {
  if (!xzq) return undefined
  const { pCode = '', code = '', fullName = '' } = xzq
  const city = String(pCode)
  return {
    name,
    phone: String(mobile[0] ?? ''),
    region: fullName,
    address,
    codes: [provinceOf(city), city, String(code)],
  }
}
