/*
 * Checks the helpers that hide, join, shorten, unescape and encode texts, mostly with Chinese
 * samples.
 */
import { expect, it } from 'vitest'
import { hashPassword } from './digest'
import {
  base64Encode,
  decodeStr,
  formatNumber,
  handlePhone,
  overflowSubstr,
  placeName,
  quillEscapeToHtml,
  toAnonymous,
} from './text'

it('parts of phone numbers, card numbers and names are hidden', () => {
  expect([handlePhone('13812345678'), handlePhone(null)]).toEqual(['138****5678', ''])
  expect([formatNumber('6222021234567'), formatNumber('12345678'), formatNumber('')]).toEqual([
    '6222*****4567',
    '12345678',
    '-',
  ])
  // The second character shown is the last but one: for "李四" that is 李 again, and "赵" has none.
  expect(['王小明', '李四', '赵', undefined].map(toAnonymous)).toEqual(['王****小', '李****李', '赵****', '****'])
})

it('an address in Beijing, which is city and province, names Beijing only once', () => {
  expect(placeName(['北京市', '北京市', '东城区'])).toBe('北京市东城区')
  expect(placeName(['广东省', '东莞市', undefined], '-')).toBe('广东省-东莞市')
})

it('a text that is too long is cut and ends with dots', () => {
  expect(overflowSubstr('服务区的一段说明', 6)).toBe('服务区...')
  // All 6 characters within the limit are narrow, so the limit grows to 12: 8 characters fit,
  // while 14 are cut to 9 plus dots.
  expect(overflowSubstr('abcdefgh', 6)).toBe('abcdefgh')
  expect(overflowSubstr('abcdefghijklmn', 6)).toBe('abcdefghi...')
})

it('formatted text that the back end sends escaped shows with its pictures', () => {
  // Unescaping is a single pass, so `&amp;lt;` ends as `&lt;` and not as "<".
  expect(quillEscapeToHtml('&LT;img src=&quot;a&quot;&gt;&amp;lt;')).toBe(`<img class='rich-text-image' src="a">&lt;`)
})

it('Chinese texts can be encoded and decoded', () => {
  expect(base64Encode('途憩')).toBe('6YCU5oap')
  // The stray byte is invalid UTF-8; its replacement character must vanish.
  expect(decodeStr(atob('6YCU5oap') + '\xff')).toBe('途憩')
  expect(hashPassword('demo1234')).toBe('fce774b07c89ee49703a1026777d473f')
})
