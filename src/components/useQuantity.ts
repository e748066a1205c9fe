import { computed, ref } from 'vue'
import { onGrid, quantityGrid } from '@/utils/quantityGrid'

/**
 * The number of pieces that a member wants, from one up to `most`. `typed` is what the field shows, which may be out of
 * these limits while the member types. Take `number` for the order and for the price on screen.
 */
export function useQuantity(most: () => number) {
  const typed = ref<number | string>(1)
  const grid = computed(() => quantityGrid({}, Math.max(1, most())))
  const number = computed(() => onGrid(typed.value, grid.value))
  return { typed, grid, number }
}
