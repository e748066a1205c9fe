/*
 * Checks which entries an invoice title needs and what is saved of it. The samples are complete
 * titles for a person, a company and a company with a special invoice; the table overwrites single
 * entries and expects the first fault, and the last test compares whole saved records.
 */
import { expect, test } from 'vitest'
import { blankTitle, COMPANY, newTitleFault, ORDINARY, PERSON, SPECIAL, titleRecord } from './newTitle'

const receiverEmail = 'lin@example.com'
const person = { titleType: PERSON, entries: { invoiceTitle: '', receiverEmail } }
const company = {
  titleType: COMPANY,
  entries: { companyName: '天山车队', taxCode: '91650100MA78A2B36X', receiverEmail },
}
const bank = { bankName: '天山农商银行', bankAccount: '6222020200012345678' }
const receiver = { receiverName: '林晓路', receiverMobile: '13800000001', receiverAddress: '人民路 12 号' }
const special = {
  titleType: COMPANY,
  invoiceType: SPECIAL,
  entries: { ...company.entries, registerAddr: '长春中路 88 号', registerPhone: '13800000001', ...bank, ...receiver },
}

test.each([
  [person, {}, undefined],
  [person, { receiverEmail: '' }, '请填写收票邮箱！'],
  [person, { receiverEmail: 'lin@example' }, '请输入正确的邮箱!'],
  [company, {}, undefined],
  [company, { companyName: '' }, '请填写单位名称！'],
  [company, { taxCode: '' }, '请填写税号！'],
  [company, { taxCode: '91650100MA78A2B36' }, '请填写正确的税号！'],
  [company, { taxCode: '91650100MA78A2BI6X' }, '请填写正确的税号！'],
  [company, { taxCode: '0091650100MA78A2B36X' }, undefined],
  [company, { receiverEmail: '' }, '请填写收票邮箱！'],
  [special, { receiverEmail: '' }, undefined],
  [special, { registerPhone: '09913800000' }, '请输入正确的手机号!'],
  [special, { receiverMobile: '' }, '请填写收票电话！'],
])('a new invoice title is refused if an entry is missing or wrong: case %#, $1', (title, entries, fault) => {
  expect(newTitleFault({ ...blankTitle(), ...title, entries: { ...title.entries, ...entries } })).toBe(fault)
})

// The tax code goes in as lower case and must come out as upper case. `toEqual` treats an
// undefined key as absent, so the email must be left out.
test('an invoice title is saved only with the entries that its kind asks for', () => {
  const { companyName, ...rest } = special.entries
  const entries = { ...special.entries, taxCode: special.entries.taxCode.toLowerCase() }
  expect(titleRecord({ ...blankTitle(), ...special, entries })).toEqual({
    ...rest,
    receiverEmail: undefined,
    titleType: COMPANY,
    invoiceType: SPECIAL,
    invoiceTitle: companyName,
    isDefault: 0,
  })
  // `person` replaces the type and entries but leaves `SPECIAL` in place, which must still become
  // `ORDINARY`.
  expect(titleRecord({ ...special, ...person, isDefault: true })).toEqual({
    titleType: PERSON,
    invoiceType: ORDINARY,
    invoiceTitle: '个人',
    receiverEmail,
    isDefault: 1,
  })
})
