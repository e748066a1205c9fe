import { labels } from '@/utils/labels'

/** A plate with the dot that stands on it. */
export const dottedPlate = (plate = ''): string => `${plate.slice(0, 2)}·${plate.slice(2)}`

export const carTypeName = labels({ 0: '大客车', 1: '货车', 2: '私家车' })
