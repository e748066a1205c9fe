/*
 * Serves the page that opens when the app hands over to another app, such as a map, a pay app or
 * WeChat, and lets a person choose how that ends. The request's fields decide which order it is
 * about and which buttons are offered. Each button carries its answer and, for an order, the
 * settlement as JSON. A press first posts the settlement to the sandbox and only then sends the
 * answer to the opening or parent window, so the order has already changed when the app hears of
 * it.
 */
import type { WechatPhone } from '@/platform/wechat'
import type { WechatAddress } from '@/types'
import { escaped, folder } from '../kit'
import { drawing, sign } from '../pictures/drawing'
import type { Glyph } from '../pictures/glyphs'
import { type Order, orderMakers, orders, type outcomes, wallet } from '../orders'

const apps: Record<string, { name: string; glyph: Glyph; does: string }> = {
  miniProgram: { name: '微信小程序', glyph: 'chat', does: '打开了小程序' },
  market: { name: '应用市场', glyph: 'bag', does: '打开了应用详情' },
  navigation: { name: '地图导航', glyph: 'plane', does: '请求导航到目的地' },
  pay: { name: '支付', glyph: 'card', does: '请求完成一笔支付' },
  settings: { name: '系统设置', glyph: 'wrench', does: '打开了应用权限设置' },
  wechat: { name: '微信', glyph: 'chat', does: '想知道你在微信里的信息' },
}

/**
 * An empty value shows as a dash. Both parts are escaped because they hold text from the request,
 * which would otherwise be read as markup.
 */
const row = ([name, value]: [string, unknown]) => `<dt>${escaped(name)}</dt><dd>${escaped(String(value) || '–')}</dd>`

/** The fields that the app hands over. Those in the query of its `url` follow one by one, for people to read. */
function handedOver(request: Record<string, string>): [string, string][] {
  // Without a `url`, or without a question mark in it, `query` is undefined and adds no rows.
  // Values from the query come out decoded: `a?path=x%2Fy` adds the pair `path` and `x/y`.
  const query = request.url?.split('?')[1]
  return [...Object.entries(request), ...new URLSearchParams(query)]
}

/**
 * One button: its label, the message for the app, and the outcome to settle the order with. A
 * choice without `order` leaves the order as it is.
 */
interface Choice {
  title: string
  /** What the app gets to know. */
  answer: { outcome: 'success' | 'fail' | 'cancel'; code?: number } & WechatAddress & Partial<WechatPhone>
  /** What happens to the order. */
  order?: keyof typeof outcomes
}

/**
 * `as const` keeps the type at the literal 'success'; as a plain string it would not fit `answer`
 * where it is spread.
 */
const done = { outcome: 'success' } as const

const choices: Choice[] = [
  { title: '成功', answer: done },
  { title: '失败', answer: { outcome: 'fail' } },
  { title: '取消', answer: { outcome: 'cancel' } },
]

/** A phone tells the app only whether the pay app has opened. So the answer is a success even if nobody has paid. */
const payChoices: Choice[] = [
  { title: '支付成功', answer: done, order: 'paid' },
  { title: '支付成功，稍后到账', answer: done, order: 'slow' },
  { title: '一直在支付中', answer: done, order: 'stuck' },
  { title: '没有支付', answer: done, order: 'unpaid' },
  { title: '打不开', answer: { outcome: 'fail' } },
]

/**
 * The result is in `code`, so even a failed or cancelled payment has the outcome 'success'. The
 * unknown result 9 settles nothing, which leaves the app to find out from the order.
 */
const walletChoices: Choice[] = [
  { title: '支付成功（0）', answer: { ...done, code: 0 }, order: 'paid' },
  { title: '支付成功，稍后到账（1）', answer: { ...done, code: 1 }, order: 'slow' },
  { title: '支付失败（-1）', answer: { ...done, code: -1 }, order: 'unpaid' },
  { title: '取消支付（-2）', answer: { ...done, code: -2 }, order: 'unpaid' },
  { title: '未知结果（9）', answer: { ...done, code: 9 } },
]

/**
 * Cancelling and failing name no outcome for the order, so it keeps its state and only the app is
 * told.
 */
const wechatChoices: Choice[] = [
  { title: '支付成功', answer: done, order: 'paid' },
  { title: '支付成功，稍后到账', answer: done, order: 'slow' },
  { title: '支付成功，一直未到账', answer: done, order: 'stuck' },
  { title: '取消支付', answer: { outcome: 'cancel' } },
  { title: '支付失败', answer: { outcome: 'fail' } },
]

/** What a mini program can ask WeChat for, by its scope. */
const knownToWechat: Record<string, Choice[]> = {
  address: [
    {
      title: '林晓路 · 博乐市北京南路 66 号',
      answer: {
        ...done,
        userName: '林晓路',
        telNumber: '13800000001',
        provinceName: '新疆维吾尔自治区',
        cityName: '博尔塔拉蒙古自治州',
        countyName: '博乐市',
        nationalCode: '652701',
        detailInfo: '北京南路 66 号',
      },
    },
    { title: '取消', answer: { outcome: 'cancel' } },
  ],
  phoneNumber: [
    { title: '允许使用手机号', answer: { ...done, encryptedData: 'Zm9yIHRoZSBzaG9w', iv: 'b25jZQ==' } },
    { title: '拒绝', answer: { outcome: 'cancel' } },
  ],
}

/** The order that the app names, or one that the mini program makes for it. */
function orderFor(request: Record<string, string>): Order | undefined {
  // Fields inside the query of `url` count like direct ones. They come later in the list, so on
  // equal names they win.
  const { path = '', query } = Object.fromEntries(handedOver(request))
  // An order whose number occurs in any value comes first, even if the number is only part of a
  // longer text. Only when none is found does `path` pick a maker, which gets the fields of
  // `query` as an object: `id=5&n=2` becomes `{ id: '5', n: '2' }`.
  return (
    orders.find(({ orderno }) => Object.values(request).some(text => String(text).includes(orderno))) ??
    orderMakers[path]?.(Object.fromEntries(new URLSearchParams(String(query))))
  )
}

function button({ title, answer, order: outcome }: Choice, order?: Order) {
  // Without an order or an outcome this is undefined, and JSON.stringify then drops the key. The
  // page's script takes the missing `settled` as a sign to skip the post and answer at once.
  const settled = order && outcome && { action: 'payOrder', orderno: order.orderno, outcome }
  return `<button data-choice="${escaped(JSON.stringify({ answer, settled }))}">${title}</button>`
}

// `outside` identifies the waiting call and goes back with the answer. It is split off here so
// that it is neither listed as a field nor searched for an order number. Without it the page has
// no buttons.
folder('/outside/', (kind, { data: { outside, ...request } }) => {
  const app = apps[kind.split('/')[0]!]
  const isWallet = 'tn' in request
  const order = orderFor(request)
  const known = kind === 'wechat' ? knownToWechat[request.scope] : undefined
  // The first match wins, so the order of the tests matters: a request with `tn` gets the wallet's
  // codes even though its order is known, and `payChoices` are left for orders that came without
  // `tn` or `package`.
  const offered =
    known ?? (isWallet ? walletChoices : 'package' in request ? wechatChoices : order ? payChoices : choices)
  // A `rest` of 0 is shown as 0, since only a missing one falls back to the full amount. The bill
  // replaces the list of raw fields.
  const bill = order && { 商品: order.title, 金额: `￥${order.rest ?? order.amount}`, 订单编号: order.orderno }
  // An unknown first part of `kind` yields no page. For a wallet that is not installed, the script
  // reports code -3 as soon as it loads, without waiting for a press.
  return (
    app && {
      type: 'text/html; charset=utf-8',
      body: `<!doctype html>
<html lang="zh">
<meta charset="utf-8"><meta name="viewport" content="width=device-width">
<title>${app.name}</title>
<style>
  * { box-sizing: border-box; margin: 0 }
  body { min-height: 100vh; padding: 32px 20px; display: flex; flex-direction: column; align-items: center; font: 15px/1.6 system-ui, sans-serif; color: #2b2d33; background: linear-gradient(#fff3ee, #f6f6f7 320px) }
  .icon { display: grid; place-items: center; width: 72px; height: 72px; border-radius: 20px; background: #fff; box-shadow: 0 8px 24px #ff503422 }
  h1 { margin-top: 16px; font-size: 20px } p { color: #666c75; font-size: 13px }
  dl { width: 100%; max-width: 420px; margin: 24px 0; padding: 8px 16px; border-radius: 16px; background: #fff }
  dt { padding-top: 8px; color: #666c75; font-size: 12px } dd { padding-bottom: 8px; word-break: break-all } dd + dt { border-top: 1px solid #f1f1f3 }
  footer { display: grid; gap: 12px; width: 100%; max-width: 420px; margin-top: auto }
  button { height: 48px; border: 0; border-radius: 24px; font: inherit; font-weight: 600; color: #505761; background: #fff }
  button:first-child { color: #fff; background: linear-gradient(90deg, #ff7a45, #ff5034) }
</style>
<div class="icon">${drawing(40, 40, sign(app.glyph, '#ff5034', 40))}</div>
<h1>${app.name}</h1>
<p>途憩${app.does}，由你决定结果</p>
<dl>${(bill ? Object.entries(bill) : handedOver(request)).map(row).join('')}</dl>
${outside ? `<footer>${offered.map(choice => button(choice, order)).join('')}</footer>` : ''}
<script>
  const outside = new URLSearchParams(location.search).get('outside')
  const tell = answer => (window.opener ?? parent).postMessage({ outside, ...answer }, '*')
  const settle = body => fetch('/sandbox/do', { method: 'POST', headers: { 'content-type': 'application/json' }, body })
  onclick = async ({ target: { dataset } }) => {
    if (!dataset.choice) return
    const { answer, settled } = JSON.parse(dataset.choice)
    const isTaken = !settled || (await settle(JSON.stringify(settled))).ok
    // WeChat tells when a payment was refused; the others leave that to the order.
    tell(isTaken || ${!('package' in request)} ? answer : { outcome: 'fail' })
  }
  ${isWallet && !wallet.installed ? 'tell({ outcome: "success", code: -3 })' : ''}
</script>`,
    }
  )
})
