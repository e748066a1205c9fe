import { cancelMallOrder, deleteMallOrder, getMallReasons, receiveMallOrder } from '@/api/mallApi'
import { mallRecord } from '@/components/pagedList'
import ReasonSheet from '@/components/ReasonSheet.vue'
import { confirm, toast } from '@/platform/feedback'
import { showPopup } from '@/platform/popup'
import { jump, pageUrl } from '@/runtime'
import type { MallReason, MallResponse } from '@/types'
import type { MallOrderView } from './order'

type Changed = () => unknown

/** Changes an order when the member is sure. `changed` follows every try: the answer to a good one may get lost. */
const change = (text: string, send: () => Promise<MallResponse>, changed: Changed, done?: string) =>
  confirm({
    title: '提示',
    text,
    async work() {
      const answer = await send().finally(changed)
      mallRecord(answer)
      toast(done ?? answer.msg)
    },
  })

const REASONS_TO_CANCEL = 104

export async function cancelOrder({ parentSn, losesDeposit }: MallOrderView, changed: Changed): Promise<boolean> {
  const isSure = !losesDeposit || (await confirm({ title: '提示', text: '取消该订单定金不予退还,确定取消?' }))
  if (!isSure) return false
  const isCancelled = await showPopup<boolean>(ReasonSheet, answer => ({
    title: '取消原因',
    confirmText: '确定取消',
    cancelText: '暂不取消',
    load: async () => mallRecord(await getMallReasons({ type: REASONS_TO_CANCEL })) ?? [],
    async onChoose({ reasonId }: MallReason) {
      if (await change('确定取消该订单?', () => cancelMallOrder({ parentSn, reasonId }), changed)) answer(true)
    },
  }))
  return !!isCancelled
}

export const receiveOrder = ({ orderSn }: MallOrderView, changed: Changed): Promise<boolean> =>
  change('确认收货?', () => receiveMallOrder({ orderSn }), changed, '收货成功！')

export const deleteOrder = ({ orderSn }: MallOrderView, changed: Changed): Promise<boolean> =>
  change('确定删除该订单?', () => deleteMallOrder({ orderSn }), changed)

/** Leads to the cashier, or for a balance to the page that confirms it. */
export function payOrder({ due, orderSn, paySn, lines }: MallOrderView, payMethodType: 'orderList' | 'orderDetail') {
  const [{ goodsId, productId, productNum } = {}] = lines
  if (due === 'balance')
    jump(pageUrl('pagesMall/view/order/confirmOrder', { goodsId, productId, numbers: productNum, ifcart: 2, orderSn }))
  else jump(pageUrl('pagesMall/view/order/pay', { paySn, payMethodType }))
}

const sources = { orderList: 2, orderDetail: 3 }

/** Leads to the addresses, of which one takes the place of the order's. */
export const changeAddress = (
  { orderSn, receiverAddress = '', receiverMobile = '' }: MallOrderView,
  from: keyof typeof sources,
) =>
  jump(
    pageUrl('pagesMall/view/address/list', {
      source: sources[from],
      orderSn,
      sourceOrderAddress: `${receiverAddress},${receiverMobile}`,
    }),
  )
