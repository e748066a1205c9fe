/*
 * Runs `reserveFault` over a table of types, required flags and entries, and compares the message
 * it gives, or undefined where the entry passes. The rows reach both the imported checkers and the
 * rules that `reserveFault` holds itself.
 */
import { expect, test } from 'vitest'
import { numeric } from '@/utils/values'
import { EMAIL, IDENTITY, MOBILE, NUMBER, reserveFault, TEXT } from './reserve'

const [required, optional] = [1, 0]

// An optional MOBILE, IDENTITY or EMAIL still has its format checked once something is entered,
// but an optional NUMBER doesn't, so 'abc' passes there. Type 9 has no rule and passes even when
// required and empty.
test.each([
  [MOBILE, required, '', '请输入预约信息!'],
  [MOBILE, required, '12345678901', '请输入正确的预约信息!'],
  [MOBILE, optional, '12345678901', '请输入正确的预约信息!'],
  [MOBILE, optional, '', undefined],
  [MOBILE, required, '13800000001', undefined],
  [IDENTITY, required, '', '请输入预约信息!'],
  [IDENTITY, required, '65010219900230123x', undefined],
  [IDENTITY, required, '650102199013011234', '请输入正确的预约信息!'],
  [IDENTITY, required, '6501021990010112345', '请输入正确的预约信息!'],
  [IDENTITY, optional, '650102900101123', undefined],
  [IDENTITY, optional, '6501029001011234', '请输入正确的预约信息!'],
  [NUMBER, required, '', '请输入预约信息'],
  [NUMBER, required, 'abc', '请输入正确的预约信息'],
  [NUMBER, required, 'a1', undefined],
  [NUMBER, optional, 'abc', undefined],
  [TEXT, required, '', '请输入预约信息'],
  [TEXT, optional, '', undefined],
  [EMAIL, required, 'lin.xiaolu@tuqi', '请输入正确的预约信息!'],
  [EMAIL, optional, 'lin..xiaolu@tuqi.com', '请输入正确的预约信息!'],
  [EMAIL, required, 'lin-xiaolu@mail.tuqi.com', undefined],
  [9, required, '', undefined],
])(
  'details for a booking are refused if they are missing or wrong: type %i, required %i, "%s"',
  (type, required, reserveValue, fault) => {
    const field = { reserveType: numeric(type), isRequired: numeric(required), reserveName: '预约信息', reserveValue }
    expect(reserveFault(field)).toBe(fault)
  },
)
