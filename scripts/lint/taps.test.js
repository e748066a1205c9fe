/*
 * Runs a custom lint rule over short pieces of code and compares the ids of the reported messages
 * with the expected ones. The first group of cases stands inside an async function within another
 * function, while the second is linted as it is, since it is about exports.
 */
import { Linter } from 'eslint'
import { expect, test } from 'vitest'
import { tapsRule } from './taps.js'

const config = { plugins: { app: { rules: { taps: tapsRule } } }, rules: { 'app/taps': 'error' } }
const problems = code => new Linter().verify(code, config, 'src/views/a.js').map(({ messageId }) => messageId)
const inPage = code => `function useCart() { async function remove() { ${code} } }`

// A row with one entry leaves `problem` undefined and so expects an empty list. `toEqual` compares
// the whole list, so a second report for the same code fails the case too.
test.each([
  ['confirm({})'],
  ['await load(); confirm({})', 'pass'],
  ['load().then(() => confirm({}))', 'pass'],
  ['await load(); cancelOrder(order)', 'pass'],
  ['await load(); confirm({}, pass)'],
  ['await upload(); once(send, form)', 'pass'],
  ['await upload(); once(send, form, pass)'],
  ['await addToCart(goods); confirm({})', 'pass'],
  ['await confirm({}); confirm({})'],
  ['const pass = takePass(); await load()'],
  ['await load(); const pass = takePass()', 'late'],
  ['await load(); list.forEach(() => { const choose = () => confirm({}) })'],
])('after a wait, lint lets a page ask or charge the member only with the pass of the tap: %s', (code, problem) =>
  expect(problems(inPage(code))).toEqual(problem ? [problem] : []),
)

test.each([
  ['export const removeRow = row => confirm({ text: row.name })', 'unlisted'],
  ['export const removeRow = (row, pass) => confirm({ text: row.name }, pass)'],
  ['export const claimCoupon = () => confirm({})'],
])('lint reports an exported function that asks the member without a pass, unless it is listed: %s', (code, problem) =>
  expect(problems(code)).toEqual(problem ? [problem] : []),
)
