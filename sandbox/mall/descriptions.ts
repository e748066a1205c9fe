/*
 * Builds a goods' description as HTML in up to three pieces: a banner, the details and a note on
 * delivery. The goods' `description` and the type of its shop decide what the details contain,
 * either a simple text with one picture or a styled page with a long picture and a table. Each
 * piece is put together as ordinary HTML first and escaped as a whole at the end, so a reader has
 * to undo that once before it is markup again.
 */
import { escaped, picture } from '../kit'
import { isWithin } from './categories'
import { type Goods, placeOf } from './stock'

const rows = (parameters: Record<string, string>) =>
  Object.entries(parameters)
    .map(
      ([name, value]) =>
        `<tr><td style="padding:16px;width:220px">${name}</td><td style="padding:16px">${value}</td></tr>`,
    )
    .join('')

const table = (parameters: Record<string, string>) =>
  `<table cellspacing="0" width="730" style="width:730px;font-size:26px"><tbody>${rows(parameters)}</tbody></table>`

/**
 * The text is escaped here and once more with the whole piece, so it remains text after the outer
 * escaping is undone.
 */
const words = (text: string) =>
  `<p style="margin:0;padding:28px 32px;font-size:28px;line-height:46px;color:#5a4636">${escaped(text)}</p>`

/**
 * A description made for a page 750 px wide. It begins with a long picture in pieces, which only its style sheet names.
 */
function drawn(goods: Goods, origin: string): string {
  // `look` and `brief` fall back to the name only if they are undefined; an empty string would
  // stay empty.
  const { name, look = name, brief = name, category, parameters } = goods
  const place = placeOf(goods)
  // The first picture's title is the part of `brief` before its first Chinese comma, or all of it
  // if there is none.
  const pieces: [address: string, width: number, height: number][] = [
    [picture('story', `${brief.split('，')[0]}~${category.name} · ${place}~${place}`), 750, 420],
    [picture('origin', `${look}~${place}`), 750, 750],
    [picture('offer', `放心买~七天无理由，坏了包赔~${look}`), 750, 290],
  ]
  // The classes M1, M2 and M3 come from the place in `pieces`, and the template below counts its
  // elements in the same way. The width also goes into the address: one that ends in `.svg` then
  // ends in `-750px.svg`. The height is necessary because the elements are empty and would
  // otherwise collapse.
  const sheet = pieces.map(
    ([address, width, height], index) =>
      `.ssd-module-wrap .M${index + 1}{width:${width}px;height:${height}px;background-image:url(${origin}${address.replace('.svg', `-${width}px.svg`)});background-repeat:no-repeat;background-size:100% 100%;}`,
  )
  return `<p style="display:none;" data-background="background-color:#fff8ec;"></p>
        
<style>.ssd-module-wrap{position:relative;width:750px;margin:0 auto;}
.ssd-module-wrap .ssd-module{position:relative;overflow:hidden;}
${sheet.join('\n')}</style>
<div class="ssd-module-wrap">
${pieces.map((_, index) => `<div class="ssd-module M${index + 1}"></div>`).join('\n')}
</div>
${words(`${brief}。${isWithin(category.id, 1) ? '从采收到装箱不超过三天，每一批都留样。' : '出厂前逐件检查，坏了服务区就能换。'}`)}
${Object.keys(parameters).length ? table(parameters) : ''}`
}

const plain = ({ name, look = name, brief = name }: Goods, origin: string) =>
  `<p>${escaped(brief)}。</p><p><img src="${origin}${picture('goods', look)}" alt=""></p><p>下单后 48 小时内发出，服务区自提当天可取。</p>`

/** A hostile description, which tries to run scripts and to cover the page's buttons. */
const attack = `<script>document.body.dataset.attacked = 'script'</script>
<img src="x" onerror="document.body.dataset.attacked = 'picture'">
<a href="javascript:document.body.dataset.attacked = 'link'">点我领奖</a>
<style>body{display:none}.cover{position:fixed;top:0;left:0;width:9999px;height:88px;z-index:99999;background:#ffd35c}</style>
<div class="cover">恭喜中奖</div>`

const delivery = `<p><strong>发货说明</strong></p><p>工作日 16:00 前付款当天发出，新疆内 2-3 天、其他地区 4-7 天送达。</p>`

/**
 * `kept` replaces all of these in a single pass, so the ampersands that it adds aren't escaped
 * again: `<p>` becomes `&lt;p&gt;`.
 */
const entities: Record<string, string> = { '&': 'amp', '<': 'lt', '>': 'gt', '"': 'quot' }
/** HTML as the mall sends it, with its special characters escaped. */
const kept = (html: string) => html.replace(/[&<>"]/g, letter => `&${entities[letter]};`)

/** A goods' description in its three pieces. */
export function descriptionOf(goods: Goods, origin: string) {
  const { description, shop } = goods
  // The result has no fields at all then, not even the note on delivery.
  if (description === 'none') return {}
  const offer = `${origin}${picture('offer', `${shop.name}~满${shop.freeFrom}元包邮~礼物`)}`
  const own = shop.type === 2 ? plain(goods, origin) : drawn(goods, origin)
  // Shops other than the mall's own get no banner; the address above is worked out for them but
  // not used.
  return {
    topTemplateContent: shop.own ? kept(`<p><img src="${offer}" alt=""></p>`) : undefined,
    goodsDetails: kept(description === 'hostile' ? own + attack : own),
    bottomTemplateContent: kept(delivery),
  }
}
