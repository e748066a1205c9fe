import { emailFault, mobileFault } from '@/domain/mallTools'
import type { MallInvoiceTitle } from '@/types'

export const [PERSON, COMPANY] = [1, 2]
export const [ORDINARY, SPECIAL] = [1, 2]

type Entries = Partial<Record<keyof MallInvoiceTitle, string>>

interface TitleField {
  name: keyof Entries
  label: string
  most: number
  placeholder?: string
  /** Takes digits only. */
  digits?: boolean
  optional?: boolean
  /** The message for an empty field, if it isn't the usual one. */
  missing?: string
  faultOf?: (entry: string) => string | undefined
}

const email: TitleField = { name: 'receiverEmail', label: '收票邮箱', most: 50, faultOf: entry => emailFault(entry) }

const personFields: TitleField[] = [
  {
    name: 'invoiceTitle',
    label: '发票抬头',
    most: 30,
    placeholder: '请填写“个人”或您的姓名，此处非必填',
    optional: true,
  },
  email,
]

/** Two characters, the six digits of a region and ten characters. The letters I, O, S, V and Z don't occur. */
const taxCode = /[\dA-HJ-NPQRTUWXY]{2}\d{6}[\dA-HJ-NPQRTUWXY]{10}/i

const companyFields: TitleField[] = [
  { name: 'companyName', label: '单位名称', most: 30 },
  {
    name: 'taxCode',
    label: '税号',
    most: 20,
    placeholder: '请输入纳税人识别号',
    faultOf: entry => (taxCode.test(entry) ? undefined : '请填写正确的税号！'),
  },
]

const phone = { most: 11, digits: true, faultOf: (entry: string) => mobileFault(entry) }

const specialFields: TitleField[] = [
  { name: 'registerAddr', label: '注册地址', most: 50 },
  { name: 'registerPhone', label: '注册电话', ...phone },
  { name: 'bankName', label: '开户银行', most: 30 },
  { name: 'bankAccount', label: '银行账户', most: 20, digits: true },
  { name: 'receiverName', label: '收票人', most: 5 },
  { name: 'receiverMobile', label: '收票人电话', missing: '请填写收票电话！', ...phone },
  { name: 'receiverAddress', label: '收票地址', most: 50 },
]

/** A new invoice title: the person or company that an invoice is made out to, as the member enters it. */
export interface NewTitle {
  titleType: number
  /** Persons only get ordinary invoices. */
  invoiceType: number
  isDefault: boolean
  /** What the member has typed, by the name of the field. */
  entries: Entries
}

export const blankTitle = (): NewTitle => ({
  titleType: PERSON,
  invoiceType: ORDINARY,
  isDefault: false,
  entries: { invoiceTitle: '个人' },
})

export function fieldsOf({ titleType, invoiceType }: NewTitle): TitleField[] {
  if (titleType === PERSON) return personFields
  return [...companyFields, ...(invoiceType === SPECIAL ? specialFields : [email])]
}

export function fieldFault({ label, missing, optional, faultOf }: TitleField, entry = ''): string | undefined {
  if (entry) return faultOf?.(entry)
  return optional ? undefined : (missing ?? `请填写${label}！`)
}

/** The first fault in the title, if there is any. */
export const newTitleFault = (title: NewTitle): string | undefined =>
  fieldsOf(title)
    .map(field => fieldFault(field, title.entries[field.name]))
    .find(Boolean)

/** The title as the mall saves it. */
export function titleRecord(title: NewTitle) {
  const { titleType, invoiceType, isDefault, entries } = title
  const {
    companyName,
    invoiceTitle = companyName,
    taxCode,
    ...others
  }: Entries = Object.fromEntries(fieldsOf(title).map(({ name }) => [name, entries[name]]))
  return {
    ...others,
    taxCode: taxCode?.toUpperCase(),
    titleType,
    invoiceType: titleType === PERSON ? ORDINARY : invoiceType,
    isDefault: isDefault ? 1 : 0,
    invoiceTitle: invoiceTitle || '个人',
  }
}
