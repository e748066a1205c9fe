import { type Readable, textOf } from './values'

/** A phone number with its middle hidden. */
export function handlePhone(phone: Readable): string {
  const text = String(phone || '')
  return text && `${text.slice(0, 3)}****${text.slice(7)}`
}

/** Hides a name except for its first and its last but one character. */
export function toAnonymous(name?: string): string {
  const characters = [...textOf(name)]
  return `${characters[0] ?? ''}****${characters.at(-2) ?? ''}`
}

/**
 * Puts a name that somebody else has made up into quotation marks. Removes its own quotation marks, line breaks and
 * characters that reverse the direction of writing: with them, the name could pass for the app's own words.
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

/** Joins the names of province, city and county. A name that comes twice, such as 北京市, is shown once. */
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

export const escapeHtml = (text: string): string =>
  text.replaceAll('&', '&amp;').replaceAll('<', '&lt;').replaceAll('>', '&gt;')

export const unescapeHtml = (html: string): string =>
  html.replace(/&(lt|gt|nbsp|amp|quot|#39);/gi, (_, name: string) => entities[name.toLowerCase()]!)

/** Unescapes rich text from a back end, which gives HTML. The caller must still clean it before it is shown. */
export const quillEscapeToHtml = (text: string | null | undefined): string =>
  unescapeHtml(textOf(text)).replaceAll('<img', "<img class='rich-text-image'")

export const base64Encode = (text: string): string =>
  text && btoa(Array.from(new TextEncoder().encode(text), byte => String.fromCharCode(byte)).join(''))

/** Decodes UTF-8 from a text that holds each byte as one character, as `atob` gives it. */
export const decodeStr = (bytes: string): string =>
  new TextDecoder().decode(Uint8Array.from(bytes, byte => byte.charCodeAt(0))).replaceAll('\uFFFD', '')
