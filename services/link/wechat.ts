/** Why there is no link. If WeChat has refused, `errcode` is WeChat's own number. */
export class Refusal extends Error {
  constructor(
    readonly status: number,
    readonly errmsg: string,
    readonly errcode = status,
  ) {
    super(errmsg)
  }
}

export interface Page {
  path?: string
  query?: string
  version?: string
}

interface Token {
  value: Promise<string>
  ends: number
}

const PATIENCE = 10_000
/** In seconds. A token isn't used in its last minute, since it could expire before WeChat reads it. */
const LAST_MINUTE = 60
/** The numbers with which WeChat refuses a token. */
const badToken = [40001, 40014, 42001]
const NO_ANSWER = '微信没有应答'

/** Makes links to the pages of one mini program. All requests share one token, and wait together for a new one. */
export function linkMaker(appid: string, secret: string, wechat: string): (page: Page) => Promise<string> {
  async function ask(path: string, wanted: string, query: Record<string, string>, body?: object) {
    const answer = await fetch(`${wechat}/${path}?${new URLSearchParams(query)}`, {
      method: body ? 'POST' : 'GET',
      headers: { 'content-type': 'application/json' },
      body: JSON.stringify(body),
      signal: AbortSignal.timeout(PATIENCE),
    })
      .then(response => response.json())
      .catch(() => null)
    if (!answer?.[wanted]) throw new Refusal(502, answer?.errmsg ?? NO_ANSWER, answer?.errcode)
    return answer
  }

  let token: Token | undefined

  function fetchToken(): Token {
    const credentials = { appid, secret, grant_type: 'client_credential' }
    const fetched: Token = {
      ends: Infinity,
      value: ask('cgi-bin/token', 'access_token', credentials).then(
        ({ access_token, expires_in }) => {
          fetched.ends = Date.now() + (expires_in - LAST_MINUTE) * 1000
          return access_token
        },
        // WeChat's text contains the address of this server, which members shouldn't see.
        ({ errcode }: Refusal) => Promise.reject(new Refusal(502, NO_ANSWER, errcode)),
      ),
    }
    fetched.value.catch(() => (fetched.ends = 0))
    return fetched
  }

  const currentToken = () => (token = token && Date.now() < token.ends ? token : fetchToken())

  return async ({ path, query, version }) => {
    const body = {
      jump_wxa: { path: path || 'pages/index/index', env_version: version || 'trial', query: query || '' },
      is_expire: true,
      expire_type: 1,
      expire_interval: 1,
    }
    const link = async (access_token: string) =>
      (await ask('wxa/generatescheme', 'openlink', { access_token }, body)).openlink

    const used = currentToken()
    const value = await used.value
    return link(value).catch(async refusal => {
      if (!badToken.includes(refusal.errcode)) throw refusal
      used.ends = 0
      return link(await currentToken().value)
    })
  }
}
