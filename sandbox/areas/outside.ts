import { folder, plain, Refusal } from '../kit'
import { drawing, sign } from '../pictures/drawing'
import type { Glyph } from '../pictures/glyphs'

const apps: Record<string, { name: string; glyph: Glyph; does: string }> = {
  miniProgram: { name: '微信小程序', glyph: 'chat', does: '打开了小程序' },
  market: { name: '应用市场', glyph: 'bag', does: '打开了应用详情' },
  navigation: { name: '地图导航', glyph: 'plane', does: '请求导航到目的地' },
  pay: { name: '支付', glyph: 'card', does: '请求完成一笔支付' },
  settings: { name: '系统设置', glyph: 'wrench', does: '打开了应用权限设置' },
}

const escaped = (text: string) => text.replace(/[&<>"']/g, letter => `&#${letter.charCodeAt(0)};`)

const row = ([name, value]: [string, unknown]) => `<dt>${escaped(name)}</dt><dd>${escaped(String(value) || '–')}</dd>`

/** Taken apart, so that one can read what an address carries. */
function handedOver(request: Record<string, string>): [string, string][] {
  const query = request.url?.split('?')[1]
  return [...Object.entries(request), ...new URLSearchParams(query)]
}

folder('/outside/', (kind, { data: { outside, ...request } }) => {
  const app = apps[kind.split('/')[0]!]
  return (
    app && {
      type: 'text/html; charset=utf-8',
      body: `<!doctype html>
<html lang="zh">
<meta charset="utf-8"><meta name="viewport" content="width=device-width">
<title>${app.name}</title>
<style>
  * { box-sizing: border-box; margin: 0 }
  body { min-height: 100vh; padding: 48px 20px 32px; display: flex; flex-direction: column; align-items: center; font: 15px/1.6 system-ui, sans-serif; color: #2b2d33; background: linear-gradient(#fff3ee, #f6f6f7 320px) }
  .icon { display: grid; place-items: center; width: 72px; height: 72px; border-radius: 20px; background: #fff; box-shadow: 0 8px 24px #ff503422 }
  h1 { margin-top: 16px; font-size: 20px } p { color: #8a8d96; font-size: 13px }
  dl { width: 100%; max-width: 420px; margin: 28px 0; padding: 8px 16px; border-radius: 16px; background: #fff }
  dt { padding-top: 8px; color: #8a8d96; font-size: 12px } dd { padding-bottom: 8px; word-break: break-all } dd + dt { border-top: 1px solid #f1f1f3 }
  footer { display: flex; gap: 12px; width: 100%; max-width: 420px; margin-top: auto }
  button { flex: 1; height: 48px; border: 0; border-radius: 24px; font: inherit; font-weight: 600; color: #5b5e66; background: #fff }
  button[value=success] { color: #fff; background: linear-gradient(90deg, #ff7a45, #ff5034) }
</style>
<div class="icon">${drawing(40, 40, sign(app.glyph, '#ff5034', 40))}</div>
<h1>${app.name}</h1>
<p>途憩${app.does}，由你决定结果</p>
<dl>${handedOver(request).map(row).join('')}</dl>
${
  outside
    ? '<footer><button value="cancel">取消</button><button value="fail">失败</button><button value="success">成功</button></footer>'
    : ''
}
<script>
  const outside = new URLSearchParams(location.search).get('outside')
  const answer = ({ target }) => (window.opener ?? parent).postMessage({ outside, outcome: target.value }, '*')
  for (const button of document.querySelectorAll('button')) button.onclick = answer
</script>`,
    }
  )
})

plain({
  '/link/scheme'({ data: { appid, path = '', query = '', version = 'release' } }) {
    if (!appid) throw new Refusal('invalid appid', 40013)
    return { openlink: `weixin://dl/business/?${new URLSearchParams({ appid, path, query, env_version: version })}` }
  },
})
