import { labels } from '@/utils/labels'
import { textOf } from '@/utils/values'

/** A plate number with the dot that real plates have after the second character. */
export const dottedPlate = (plate?: string): string => `${textOf(plate).slice(0, 2)}·${textOf(plate).slice(2)}`

export const carTypeName = labels({ 0: '大客车', 1: '货车', 2: '私家车' })
