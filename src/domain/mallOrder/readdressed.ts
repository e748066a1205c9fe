import type { MallOrderSummary } from '@/types'

/** Orders whose address their member has changed by hand. They have seen them, and mean what they have chosen there. */
const readdressed = new Set<string>()

export const noteReaddressed = (orderSn: MallOrderSummary['orderSn']): unknown => readdressed.add(String(orderSn))
export const isReaddressed = ({ orderSn }: MallOrderSummary): boolean => readdressed.has(String(orderSn))
