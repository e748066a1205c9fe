import './index'
import { logInToMall } from '@/api/mallApi'
import { control } from './control'
import { answerOf, type Call } from './kit'
import { logIn, memberOf } from './members'

const call = (path: string, data: Call['data'] = {}, headers = {}): Call => ({
  ...{ path, data, headers, method: 'POST', origin: '' },
})

/** What an endpoint answers in a test. */
// eslint-disable-next-line @typescript-eslint/no-explicit-any
export const ask = async (...[{ path }, ...sent]: [{ path: string }, data?: object, headers?: object]): Promise<any> =>
  answerOf(call(path, ...sent))

/** Does what a button of /sandbox does, and returns the answer. */
export async function make(action: string, data: object = {}) {
  const answer = await control(call('/sandbox/do', { action, ...data }))
  return JSON.parse(String(answer!.body))
}

export const startAnew = () => control(call('/sandbox/reset'))

export const tokenOf = (phone: string) => logIn(memberOf(phone)!)

/** The headers that show the mall who the member is. */
export async function mallHeaders(phone: string) {
  const { data } = await ask(logInToMall, { token: tokenOf(phone) })
  return { authorization: `Bearer ${data.access_token}` }
}
