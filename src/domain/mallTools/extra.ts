import { toldAnswer } from '@/api/answers'
import type { MallResponse } from '@/types'
import { inTime } from '@/utils/failures'
import { msg } from './msg'

/** The `data` of an answer that a page can do without: a refusal is told, a lost answer isn't missed. */
export const mallExtra = <T>(answer: Promise<MallResponse<T>>): Promise<T | undefined> =>
  inTime(answer.then(toldAnswer)).then(
    ({ state, data, msg: reason }) => (state === 200 ? data : void msg(reason)),
    () => undefined,
  )
