import { blue, box, disc, drawing, label, times } from './drawing'

const steps = ['打开站点订单', '选择已支付的订单', '点击开具发票', '填写抬头并提交']

/** How members get the invoice for what they buy with their card. */
export const invoiceGuide = drawing(
  750,
  960,
  box(0, 0, 750, 960, '#fff') +
    label('消费发票开票流程', 375, 110, 46, '#1f2329') +
    times(
      steps.length,
      index =>
        disc(110, 240 + index * 180, 40, blue[1]) +
        label(String(index + 1), 110, 254 + index * 180, 40, '#fff') +
        label(steps[index]!, 190, 253 + index * 180, 36, '#1f2329', 'style="text-anchor:start"'),
    ),
)
