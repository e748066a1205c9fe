import { toldAnswer } from '@/api/answers'
import type { MallResponse } from '@/types'
import { LIMIT, optional } from '@/utils/failures'
import { msg } from './msg'

/** The `data` of an answer that a page can do without: a refusal is told, a lost answer isn't missed. */
export const mallExtra = <T>(answer: Promise<MallResponse<T>>): Promise<T | undefined> =>
  optional(answer.then(toldAnswer), LIMIT).then(told => (told?.state === 200 ? told.data : void msg(told?.msg)))
