import { toldAnswer } from '@/api/answers'
import type { MallResponse } from '@/types'
import { LIMIT, optional } from '@/utils/failures'
import { msg } from './msg'

/** Gives the `data` of an answer that a page can do without. A refusal shows in a toast, a lost answer doesn't. */
export const mallExtra = <T>(answer: Promise<MallResponse<T>>): Promise<T | undefined> =>
  optional(answer.then(toldAnswer), LIMIT).then(told => (told?.state === 200 ? told.data : void msg(told?.msg)))
