import { type Readable, textOf } from './values'

/** A phone number with its middle hidden. */
export function handlePhone(phone: Readable): string {
  const text = String(phone || '')
  return text && `${text.slice(0, 3)}****${text.slice(7)}`
}

/** A name of which two characters can be read. */
export function toAnonymous(name?: string): string {
  const characters = [...textOf(name)]
  return `${characters[0] ?? ''}****${characters.at(-2) ?? ''}`
}

/**
 * A name that anybody may have written, for a text of the app: it mustn't read like the app's own words, neither behind a
 * quotation mark or a line break of its own nor by turning the line around.
 */
export function quotedName(name?: string): string {
  const shown = [...textOf(name).replaceAll(/["＂″“-‟〝-〟\p{C}\p{Zl}\p{Zp}]/gu, '')].slice(0, 12).join('')
  return shown.trim() && `“${shown}”`
}

/** A long number with its middle digits hidden. */
export const formatNumber = (value: string | null | undefined): string =>
  value
    ? textOf(value).replace(/^(\d{4})(\d+)(\d{4})$/, (_, start, middle, end) => start + '*'.repeat(middle.length) + end)
    : '-'

export const handleOrderno = (orderno: string): string =>
  `${textOf(orderno).slice(0, 14)}****${textOf(orderno).slice(-6)}`

/** Province, city and county in one text; a city that is its own province stands there once. */
export const placeName = (names: (string | undefined)[], between = ''): string =>
  [...new Set(names.filter(Boolean))].join(between)

/** Shortens a long text; digits and small letters take less room, so a text of mostly these may be longer. */
export function overflowSubstr(text: string, limit = 60): string {
  if (/^(<[^>]*>)+$/.test(text)) return ''
  const narrow = text.slice(0, limit).match(/[\da-z]/g)?.length ?? 0
  const end = narrow > limit * 0.7 ? limit + narrow : limit
  return text.length > end ? `${text.slice(0, end - 3)}...` : text
}

const entities: Record<string, string> = { lt: '<', gt: '>', nbsp: ' ', amp: '&', quot: '"', '#39': "'" }

/** A text as HTML that shows just this text. */
export const escapeHtml = (text: string): string =>
  text.replaceAll('&', '&amp;').replaceAll('<', '&lt;').replaceAll('>', '&gt;')

export const unescapeHtml = (html: string): string =>
  html.replace(/&(lt|gt|nbsp|amp|quot|#39);/gi, (_, name: string) => entities[name.toLowerCase()])

/** Rich text that came escaped, as HTML; to be cleaned before it is shown, like all HTML from outside. */
export const quillEscapeToHtml = (text: string | null | undefined): string =>
  unescapeHtml(textOf(text)).replaceAll('<img', "<img class='rich-text-image'")

export const base64Encode = (text: string): string =>
  text && btoa(Array.from(new TextEncoder().encode(text), byte => String.fromCharCode(byte)).join(''))

/** Reads a text whose characters are the bytes of its UTF-8 form. */
export const decodeStr = (bytes: string): string =>
  new TextDecoder().decode(Uint8Array.from(bytes, byte => byte.charCodeAt(0))).replaceAll('\uFFFD', '')
