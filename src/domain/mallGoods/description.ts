import DOMPurify from 'dompurify'
import { rpx } from '@/utils/lengths'

/**
 * Finds lengths in px and captures their numbers. Also matches, but without capturing anything, what must stay
 * unchanged: other numbers, and addresses, quoted texts, media queries and names, which may contain "px". Takes linear
 * time, whatever a shop has written.
 */
const lengths =
  /url\([^)]*\)?|"[^"]*"|'[^']*'|@media[^{]*|[.#]?-{0,2}[a-z_][\w-]*|(-?(?:\d+(?:\.\d*)?|\.\d+))px\b|\d+/gi

/** Scales the lengths in styles that were written for a page 750 px wide to the width of the screen. */
export const fitStyle = (css: string): string =>
  css.replace(lengths, (text, length?: string) => (length === undefined ? text : rpx(length)))

/** Closes the gaps between the pieces of a long picture. */
const pieces = '.ssd-module-wrap{line-height:0}.ssd-module-wrap .ssd-module{margin-top:-1px}'

const tableStyle = 'width:100%;border:1px solid #dddddd;border-collapse:collapse;table-layout:auto'

const clean = (html: string): DocumentFragment =>
  DOMPurify.sanitize(html, {
    USE_PROFILES: { html: true },
    ADD_TAGS: ['style'],
    FORBID_TAGS: ['form', 'input', 'button', 'textarea', 'select', 'video', 'audio'],
    FORBID_ATTR: ['href', 'target'],
    // Without it, a style sheet at the beginning would be lost.
    FORCE_BODY: true,
    RETURN_DOM_FRAGMENT: true,
  }) ?? new DocumentFragment()

function dropLineBreaks(content: DocumentFragment): void {
  const texts = document.createTreeWalker(content, NodeFilter.SHOW_TEXT)
  while (texts.nextNode()) texts.currentNode.nodeValue = texts.currentNode.nodeValue!.replace(/[\r\n]+/g, '')
}

/** For HTML that was laid out for a page 750 px wide: scales it to the width of the screen. */
function fit(content: DocumentFragment): HTMLElement {
  dropLineBreaks(content)
  const sheets = [...content.querySelectorAll('style')]
  for (const sheet of sheets) sheet.textContent = fitStyle(sheet.textContent ?? '')
  for (const element of content.querySelectorAll('[style]'))
    element.setAttribute('style', fitStyle(element.getAttribute('style')!))
  for (const table of content.querySelectorAll('table')) {
    for (const { name } of [...table.attributes]) table.removeAttribute(name)
    table.setAttribute('style', tableStyle)
    table.setAttribute('border', '1')
  }
  const body = document.createElement('div')
  const background = content.querySelector('p[style*="display:none"][data-background]')
  if (background) body.setAttribute('style', fitStyle(background.getAttribute('data-background')!))
  body.append(Object.assign(document.createElement('style'), { textContent: pieces }), content)
  return body
}

/** Sanitizes a shop's HTML, but keeps its style sheets. `drawn`: it was laid out for a page 750 px wide. */
export function readDescription(html: string, drawn: boolean): HTMLElement {
  const content = clean(html)
  for (const picture of content.querySelectorAll('img')) picture.setAttribute('loading', 'lazy')
  if (drawn) return fit(content)
  const body = document.createElement('div')
  body.append(content)
  return body
}
