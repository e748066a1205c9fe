import { box, drawing, label, orange, shaded, sign } from './drawing'

const button = (text: string, x: number, fill: string, colour: string) =>
  box(x, 592, 244, 88, fill, 44) + label(text, x + 122, 648, 32, colour)

/** What the form that members complete for gifts shows over the page. */
export const campaignPictures = {
  'member/information_modal': drawing(400, 96, label('恭喜获得', 200, 68, 56, '#ff5034', 'letter-spacing="6"')),
  'member/information_close': drawing(
    600,
    720,
    box(0, 0, 600, 720, '#fff', 40) +
      shaded(['#ffe9e1', '#ffd0bd'], fill => box(180, 72, 240, 240, fill, 120)) +
      sign('gift', orange[1], 136, 232, 124, { weight: 1.5 }) +
      label('礼品还没有领取', 300, 404, 44, '#1f2329') +
      label('完善信息后即可获得，确定离开吗？', 300, 470, 28, '#666c75') +
      button('残忍离开', 40, '#f5f6f8', '#505761') +
      button('继续填写', 316, orange[1], '#fff'),
  ),
}
