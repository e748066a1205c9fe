import type { HttpFailure } from '@/platform/http'
import type { ApiResponse, MallPage, MallResponse, PageResult, PurchaseRefusal } from '@/types'
import { checkPaginationHasMore } from '@/utils/lists'
import { listOf, num } from '@/utils/values'

/** One page of rows, with either the number of all pages or whether more rows follow. */
export type Rows<T> = { rows: T[] } & ({ pages: number } | { more: boolean })

/** Reads the usual answer with one page of rows, which stands in `data` or in the answer itself. */
export function records<T>(answer: ApiResponse<PageResult<T>>): Rows<T> {
  const data = answer.data ?? (answer as PageResult<T>)
  const content = listOf(data?.content)
  return content.length
    ? { rows: content, pages: num(data?.totalPages) }
    : { rows: listOf(data?.records), pages: num(data?.pages) }
}

/** Reads an answer that holds the whole list. */
export const wholeList = <T>({ data }: ApiResponse<T[]>): Rows<T> => ({ rows: listOf(data), more: false })

/**
 * Gives back what the mall has answered, even a refusal. Throws a network failure if the answer got lost, or if it has
 * no `state` and so comes from elsewhere, such as a gateway. If the failure has a `state`, the mall hasn't carried out
 * the request: it refused the token, and no usable answer came when the app renewed that.
 */
export function toldAnswer<Answer extends MallResponse>(answer: Answer): Answer {
  const { state, lost } = answer
  const loss: HttpFailure = { errMsg: 'request:fail', errCode: 0 }
  if (!state || lost) throw lost === 'renewal' ? { ...loss, state } : loss
  return answer
}

/** Gives back a successful answer of the mall. Throws a refusal, with the text `otherwise` if it has none. */
export function mallAnswer<Answer extends MallResponse>(answer: Answer, otherwise?: string): Answer {
  if (toldAnswer(answer).state !== 200) throw { ...answer, msg: answer.msg || otherwise }
  return answer
}

/** The `data` of a mall answer. */
export const mallRecord = <T>(answer: MallResponse<T>, otherwise?: string): T | undefined =>
  mallAnswer(answer, otherwise).data

/** The state in which the mall refuses a purchase, with the reasons in `data`. */
export const PURCHASE_REFUSED = 267

/** Why the mall refuses a purchase, with a text of the app's own if the mall gives none. */
export const refusalOf = ({ msg, data }: MallResponse<PurchaseRefusal>): PurchaseRefusal => ({
  ...data,
  stateValue: data?.stateValue || msg || '商品暂时无法购买',
})

/** Reads a page of a mall list. */
export function mallRecords<T>(answer: MallResponse<MallPage<T>>): Rows<T> {
  const page = mallRecord(answer)
  return { rows: listOf(page?.list), more: checkPaginationHasMore(page?.pagination ?? {}) }
}
