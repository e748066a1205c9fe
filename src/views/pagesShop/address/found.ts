import type { FoundAddress, WechatAddress } from '@/types'

/** What fills the form at once, with the codes of province, city and county. */
export interface FoundFields {
  name?: string
  phone?: string
  region: string
  address?: string
  codes: string[]
}

/** A code begins with those of the regions around it. */
const provinceOf = (code: string) => `${code.slice(0, 2)}0000`
const cityOf = (code: string) => `${code.slice(0, 4)}00`

/** WeChat tells the code of the county alone. */
export function regionOfWechat({ provinceName, cityName, countyName, nationalCode = '' }: WechatAddress) {
  return {
    region: [provinceName, cityName, countyName].filter(Boolean).join(),
    codes: [provinceOf(nationalCode), cityOf(nationalCode), nationalCode],
  }
}

/** Nothing where no region was made out. */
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
