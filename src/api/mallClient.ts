import { http, uploadFile, type HttpAnswer, type Upload } from '@/platform/http'
import { getStorage, setStorage } from '@/platform/storage'
import { device } from '@/platform/systemInfo'
import { mallConfig } from '@/settings'
import { sessionEpoch, useMallStore } from '@/store'
import type { Data, MallResponse, MallTokens } from '@/types'
import { lookUp } from '@/utils/failures'

const RENEWAL_TIME = 'zqf_login_time'
const RENEWAL_AGE = 58 * 60_000
const INVALID_TOKEN = 266
const SENSITIVE_TEXT = 270

export interface MallOptions {
  /** Replaces the usual header, with which the data is sent as form fields. */
  header?: Record<string, string>
  withoutToken?: true
  /** Keeps empty items in the lists of the answer, for callers that read the items by their index. */
  keepsPlaces?: true
  timeout?: number
}

interface MallRequest extends MallOptions {
  /** The path without a slash before it. */
  url: string
  method?: 'GET' | 'POST'
  /** The query. */
  params?: Data
  /** The body of a POST. */
  data?: Data
}

const formHeader = () => ({ 'Content-Type': 'application/x-www-form-urlencoded', Language: mallConfig.curLang })

const terminalSource = () => (device().platform === 'ios' ? '4' : '3')

const bearer = (token?: string): Record<string, string> => (token ? { Authorization: `Bearer ${token}` } : {})

function readAnswer<Answer extends MallResponse>({ data }: HttpAnswer): Answer {
  // A gateway may send nothing at all.
  const answer = (data || {}) as Answer
  if (answer.state !== SENSITIVE_TEXT) return answer
  return { ...answer, msg: `操作失败，输入的文本包含敏感信息${answer.msg ?? ''}，请修改后重新操作` }
}

let openAnew: () => Promise<boolean | undefined> = async () => false

/** Sets the function that opens a new mall session for the member when the mall refuses to renew the present one. */
export const reopenMallSession = (open: typeof openAnew) => void (openAnew = open)

async function renew(refreshToken: string): Promise<void> {
  const { data } = await lookUp(() =>
    http({
      url: `${mallConfig.apiUrl}v3/frontLogin/oauth/token`,
      method: 'POST',
      header: formHeader(),
      data: { grant_type: 'refresh_token', refresh_token: refreshToken },
    }),
  )
  const mall = useMallStore()
  if (mall.userInfo.member_refresh_token !== refreshToken) return

  const { state, data: tokens } = (data ?? {}) as MallResponse<MallTokens>
  if (state === 200 && tokens?.access_token) {
    mall.memberLogin(tokens)
    setStorage(RENEWAL_TIME, Date.now())
  } else if (state && state !== 200) {
    console.warn('刷新token失败，返回状态:', state)
    const isOpen = await openAnew()
    if (isOpen) setStorage(RENEWAL_TIME, Date.now())
    else if (mall.userInfo.member_refresh_token === refreshToken) mall.logout()
  } else console.error('刷新token响应数据格式错误')
}

const renewals = new Map<string, Promise<void>>()

/**
 * Renews the tokens of the mall session. If the mall refuses, a new session is opened; if that is refused too, the
 * member is logged out of the mall. Callers at the same time share one renewal.
 */
export function refreshMallToken(refreshToken: string): Promise<void> {
  const renewal = renewals.get(refreshToken) ?? renew(refreshToken).finally(() => renewals.delete(refreshToken))
  renewals.set(refreshToken, renewal)
  return renewal
}

async function renewAgedToken(): Promise<void> {
  const renewedAt = getStorage<number>(RENEWAL_TIME)
  const refreshToken = useMallStore().userInfo.member_refresh_token
  if (renewedAt && refreshToken && Date.now() - renewedAt > RENEWAL_AGE) await refreshMallToken(refreshToken)
}

/** Renews a token that the mall has refused, unless another request has already done so. */
async function replaceToken(refused?: string): Promise<void> {
  const mall = useMallStore()
  const { member_access_token, member_refresh_token } = mall.userInfo
  if (member_access_token !== refused) return
  if (member_refresh_token) await refreshMallToken(member_refresh_token)
  else if (mall.hasLogin) mall.logout()
}

function endSessionOf(token?: string): void {
  const mall = useMallStore()
  if (token && mall.userInfo.member_access_token === token) mall.logout()
}

/** Sends a request with the member's token. If the mall refuses the token, renews it and sends the request again. */
async function sendWithToken<Answer extends MallResponse>(
  send: (token?: string) => Promise<HttpAnswer>,
): Promise<Answer> {
  const epoch = sessionEpoch()
  const presentToken = () => (epoch === sessionEpoch() ? useMallStore().userInfo.member_access_token : undefined)

  let token = presentToken()
  await renewAgedToken()
  token = presentToken() ?? token
  const answer = readAnswer<Answer>(await send(token))
  if (answer.state !== INVALID_TOKEN || epoch !== sessionEpoch()) return answer

  let lost: MallResponse['lost'] = 'renewal'
  try {
    await replaceToken(token)
    const renewed = presentToken()
    if (!renewed) return answer
    if (renewed === token) return { ...answer, lost }
    token = renewed
    // From here on the mall may have done what was asked, even if its answer gets lost.
    lost = 'answer'
    const secondAnswer = readAnswer<Answer>(await send(token))
    if (secondAnswer.state === INVALID_TOKEN) {
      console.warn('已尝试刷新token但仍然无效，执行logout')
      endSessionOf(token)
    }
    return secondAnswer
  } catch (failure) {
    console.error('刷新token失败:', failure)
    return { ...answer, lost }
  }
}

/** Asks the mall and gives the whole answer, whatever its state; it rejects only when no answer comes. */
export async function request<T, Extra>(call: MallRequest): Promise<MallResponse<T> & Extra> {
  const { url, header = formHeader(), withoutToken, ...rest } = call
  const send = (token?: string) =>
    http({
      ...rest,
      url: mallConfig.apiUrl + url,
      header: { ...header, ...bearer(token), 'Terminal-source': terminalSource() },
    })
  return withoutToken ? readAnswer(await send()) : sendWithToken(send)
}

/** Uploads a file with the member's token. `url` is a path without a slash before it. */
export const uploadMallFile = <T>({ url, ...upload }: Omit<Upload, 'header'>): Promise<MallResponse<T>> =>
  sendWithToken<MallResponse<T>>(token =>
    uploadFile({ ...upload, url: mallConfig.apiUrl + url, header: bearer(token) }),
  )
