import type { ReviewLabel } from '@/types'

export const reviewLabels = (...texts: string[]): ReviewLabel[] => texts.map(label => ({ label }))

/** The meaning of one to five stars. */
export const reviewTips = [
  '非常不满意，各方面都很差',
  '不满意，比较差',
  '一般，还需改善',
  '比较满意，仍可改善',
  '超满意，无可挑剔',
]
