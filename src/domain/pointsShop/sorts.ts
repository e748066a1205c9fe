import type { SortKey } from '@/components/SortBar.vue'

/** How the goods of the points shop can be sorted: 1 and 2 sort by price, 3 and 4 by sales. */
export const goodsSorts: SortKey[] = [
  { name: '综合', sorts: [0] },
  { name: '价格', sorts: [2, 1], up: 2 },
  { name: '销量', sorts: [4, 3], up: 4 },
]
