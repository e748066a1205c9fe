/*
 * Gives the prize grades 1 to 8 their display names, plus a text for no prize.
 */
import { labels } from '@/utils/labels'

export const gradeFilter = labels(
  {
    1: '一等奖',
    2: '二等奖',
    3: '三等奖',
    4: '四等奖',
    5: '五等奖',
    6: '六等奖',
    7: '七等奖',
    8: '八等奖',
  },
  '未中奖',
)
