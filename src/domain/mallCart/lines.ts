import type { MallCart, MallCartLine, MallCartStore } from '@/types'
import { toPrice } from '@/utils/money'
import { listOf, num, numeric } from '@/utils/values'

const SHORT = 3

/** Whether the shop has fewer pieces than the line asks for. */
export const isShort = ({ productState }: MallCartLine): boolean => num(productState) === SHORT
export const isTicked = ({ isChecked }: MallCartLine): boolean => num(isChecked) === 1

export const lineId = ({ cartId, productId }: MallCartLine): string => String(cartId ?? `product ${productId}`)

export const storeLines = (store: MallCartStore): MallCartLine[] =>
  listOf(store.promotionCartGroupList).flatMap(({ cartList }) => listOf(cartList))

export const mallCartLines = (cart: MallCart | undefined): MallCartLine[] =>
  listOf(cart?.storeCartGroupList).flatMap(storeLines)

const areAllTicked = (lines: MallCartLine[]) => lines.length > 0 && lines.every(isTicked)

/**
 * Gives a copy of the cart with `change` applied to each line, and with ticks and sums calculated anew. Lines for which
 * `change` gives undefined are removed, and so is a shop without lines.
 */
export function changeLines(cart: MallCart, change: (line: MallCartLine) => MallCartLine | undefined): MallCart {
  const stores = listOf(cart.storeCartGroupList).flatMap(store => {
    const groups = listOf(store.promotionCartGroupList)
      .map(group => ({ ...group, cartList: listOf(group.cartList).flatMap(line => change(line) ?? []) }))
      .filter(({ cartList }) => cartList.length)
    const changed = { ...store, promotionCartGroupList: groups }
    return groups.length ? { ...changed, checkedAll: areAllTicked(storeLines(changed)) } : []
  })
  const lines = stores.flatMap(storeLines)
  const ticked = lines.filter(isTicked)
  const total = ticked.reduce((sum, { buyNum, productPrice }) => sum + num(buyNum) * num(productPrice), 0)
  return {
    ...cart,
    storeCartGroupList: stores,
    checkedAll: areAllTicked(lines),
    totalAmount: numeric(toPrice(total)),
    totalCheck: numeric(ticked.length),
  }
}
