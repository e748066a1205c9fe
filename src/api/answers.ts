import type { HttpFailure } from '@/platform/http'
import type { ApiResponse, MallPage, MallResponse, PageResult, PurchaseRefusal } from '@/types'
import { checkPaginationHasMore } from '@/utils/lists'
import { listOf, num } from '@/utils/values'

/** One page of rows: with the number of pages, or with the word whether more follow. */
export type Rows<T> = { rows: T[] } & ({ pages: number } | { more: boolean })

/** Reads the usual paged answer, whose page may also stand beside its success. */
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
 * An answer of the mall, whatever it says. What has no state, such as the error page of a gateway, isn't the mall's: its
 * answer has got lost. So it has where only the renewal of the token did; `state` then tells that nothing was done.
 */
export function toldAnswer<Answer extends MallResponse>(answer: Answer): Answer {
  const { state, lost } = answer
  const loss: HttpFailure = { errMsg: 'request:fail', errCode: 0 }
  if (!state || lost) throw lost === 'renewal' ? { ...loss, state } : loss
  return answer
}

/** A mall answer; a refusal, which the mall's client passes on as an answer, fails. `otherwise`: for one without a text. */
export function mallAnswer<Answer extends MallResponse>(answer: Answer, otherwise?: string): Answer {
  if (toldAnswer(answer).state !== 200) throw { ...answer, msg: answer.msg || otherwise }
  return answer
}

/** The `data` of a mall answer. */
export const mallRecord = <T>(answer: MallResponse<T>, otherwise?: string): T | undefined =>
  mallAnswer(answer, otherwise).data

/** The state in which the mall refuses a purchase, with the reasons in `data`. */
export const PURCHASE_REFUSED = 267

/** Why it does. Not every reason brings words. */
export const refusalOf = ({ msg, data }: MallResponse<PurchaseRefusal>): PurchaseRefusal => ({
  ...data,
  stateValue: data?.stateValue || msg || '商品暂时无法购买',
})

/** Reads a page of a mall list. */
export function mallRecords<T>(answer: MallResponse<MallPage<T>>): Rows<T> {
  const page = mallRecord(answer)
  return { rows: listOf(page?.list), more: checkPaginationHasMore(page?.pagination ?? {}) }
}
