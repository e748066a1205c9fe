/*
 * Checks which numbers in a style `fitStyle` rescales, which text it leaves alone, and that long
 * input doesn't make its time explode.
 */
import { expect, test } from 'vitest'
import { fitStyle } from './description'

test.each([
  ['width:750px;margin:0 -1.5px', 'width:calc(var(--rpx) * 750);margin:0 calc(var(--rpx) * -1.5)'],
  ['.w750px{top:.5px}', '.w750px{top:calc(var(--rpx) * .5)}'],
  [
    'background:url(https://a.example/b_20px.png) 2px 0',
    'background:url(https://a.example/b_20px.png) calc(var(--rpx) * 2) 0',
  ],
  ['@media (max-width:750px){p{top:1px}}', '@media (max-width:750px){p{top:calc(var(--rpx) * 1)}}'],
  ['content:"5px"', 'content:"5px"'],
])('a product’s description is scaled to the screen without changing anything but lengths: %s', (css, fitted) =>
  expect(fitStyle(css)).toBe(fitted),
)

test.each(['1', '1.', 'url('])(
  'a very long style in a product’s description doesn’t slow the app down: "%s" repeated',
  part => {
    // Nothing here is a length, so the text must come back unchanged. If the pattern didn't
    // consume a whole run of digits or an unclosed `url(` in one match, the search would start
    // again at each repeat and take quadratic time.
    const css = part.repeat(40_000)
    const start = performance.now()
    expect(fitStyle(css)).toBe(css)
    expect(performance.now() - start).toBeLessThan(500)
  },
)
