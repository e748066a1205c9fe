import { labels } from '@/utils/labels'
import { textOf } from '@/utils/values'

/** A plate with the dot that stands on it. */
export const dottedPlate = (plate?: string): string => `${textOf(plate).slice(0, 2)}·${textOf(plate).slice(2)}`

export const carTypeName = labels({ 0: '大客车', 1: '货车', 2: '私家车' })
