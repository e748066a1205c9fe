import { labels } from '@/utils/labels'

export const carTypeName = labels({ 0: '大客车', 1: '货车', 2: '私家车' })
