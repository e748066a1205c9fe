/*
 * Turns a gift or coupon into titled blocks of text. Goods (kind 3) return early with one line for
 * each item and a closing note. The other kinds go through a fixed list of sections, where an
 * empty string stands for a line that doesn't apply. The last two steps remove these lines first
 * and then the sections that have none left, so their order matters.
 */
import { closedText, validityText } from '@/domain/coupon'
import type { PresentedGift } from '@/types'
import { listOf, num } from '@/utils/values'

const notes = [
  '优惠券核销方式请咨询站内员工',
  '优惠券使用规则请参考优惠券活动使用说明。',
  '优惠券的优惠金额不计入如积分等其他活动消费累积金额。',
  '优惠券的优惠金额无法进行发票开具。',
]
const timeNote = '5、时效券激活后,时效不可超过优惠券有效期,请尽快激活保证有足够使用时长'
const goodsNote = '(注：具体赠送数量以站点商品实际库存为准，赠完即止，最终解释权归站点所有)'

/** The texts below the code of a gift: its goods, or the terms of a coupon. Sections without text are left out. */
export function sectionsOf(coupon: PresentedGift, kind: number): { title: string; lines: string[] }[] {
  const { state, usebinding, daycount, plateNumber, gifts, remark, couponRule, stationname, rules } = coupon
  if (kind === 3) {
    const goods = listOf(gifts).map(({ name, number }) => `${name || '-'}x${num(number)}`)
    return [{ title: '实物礼品', lines: [...goods, goodsNote] }]
  }
  const isTimed = num(state) === 2
  const firstNote = stationname ? 3 : 1
  const defaults = [...notes.map((note, index) => `${firstNote + index}、${note}`), isTimed ? timeNote : '']
  // The usable time needs `usebinding` 2 and the plate number needs 1, so a coupon shows at most
  // one of them.
  const activation = isTimed && num(usebinding) === 2 ? `激活后可使用时长：${num(daycount)}天` : ''
  // Only the first rule counts. An empty `rules` list gives "无限制", while a coupon without `rules`
  // loses the whole section below.
  const stations = rules?.[0]
    ? listOf(rules[0].stations)
        .map(({ name }) => name)
        .join(',')
    : '无限制'
  return [
    { title: '有效期限', lines: kind === 2 ? [] : [validityText(coupon), closedText(coupon) ?? '', activation] },
    { title: '绑定车辆', lines: [isTimed && num(usebinding) === 1 ? (plateNumber ?? '') : ''] },
    { title: '使用说明', lines: remark ? [remark] : defaults },
    { title: '优惠券规则', lines: [couponRule || '具体请咨询站点工作人员'] },
    { title: '可用站点', lines: [rules ? stations : ''] },
  ]
    .map(({ title, lines }) => ({ title, lines: lines.filter(Boolean) }))
    .filter(({ lines }) => lines.length)
}
