/*
 * Prepares the gift card pictures once, when the module loads, so the exported values are finished
 * drawings. A stamp is built inside a group that sets stroke and no fill for its rings; the white
 * box then hides the rings behind the text, and the label turns the inherited stroke off to keep
 * its letters clean.
 */
import { amber, box, disc, drawing, green, grey, label, orange, pink, shaded, sign } from './drawing'

/** A rubber stamp, set down a little askew. */
const stamp = (text: string, colour: string) =>
  drawing(
    160,
    160,
    `<g transform="rotate(-18 80 80)" fill="none" stroke="${colour}" opacity=".85">` +
      `<circle cx="80" cy="80" r="70" stroke-width="5"/><circle cx="80" cy="80" r="60" stroke-width="2" stroke-dasharray="3 5"/>` +
      `${box(4, 56, 152, 48, '#fff', 6)}<rect x="4" y="56" width="152" height="48" rx="6" stroke-width="4"/>` +
      `${label(text, 80, 91, 32, colour, 'stroke="none" letter-spacing="2"')}</g>`,
  )

/**
 * The pale discs run past the 750 by 300 field on purpose of the layout: 650 + 180 reaches 830.
 * The style on the labels outranks a text-anchor attribute, so the text starts at x 48.
 */
const header = drawing(
  750,
  300,
  shaded(['#ff9a62', '#ff5034'], fill => box(0, 0, 750, 300, fill)) +
    disc(650, 30, 180, '#fff', 'opacity=".12"') +
    disc(90, 320, 150, '#fff', 'opacity=".1"') +
    `<g transform="translate(470 66) rotate(-9)">${box(0, 0, 220, 136, '#ffffff', 18)}${box(0, 30, 220, 26, '#ffd0bd')}${sign('gift', orange[1], 48, 20, 72)}</g>` +
    `<g transform="translate(520 126) rotate(7)">${shaded(amber, fill => box(0, 0, 200, 124, fill, 18))}${sign('ticket', '#fff', 56, 24, 34)}</g>` +
    label('提货券', 48, 132, 60, '#fff', 'style="text-anchor:start"') +
    label('送礼自用，服务区随提随用', 48, 190, 28, '#fff', 'style="text-anchor:start"'),
)

export const giftCardPictures = {
  'giftCard/cardMallTitleBg': header,
  'giftCard/expired': stamp('已过期', grey[1]),
  'giftCard/disabledIcon': stamp('已停用', grey[1]),
  'giftCard/used': stamp('已用完', grey[1]),
  'giftCard/revoke': stamp('已撤回', amber[1]),
  'giftCard/gived': stamp('已赠送', green[1]),
  rejectedIcon: stamp('已拒绝', pink[1]),
}
