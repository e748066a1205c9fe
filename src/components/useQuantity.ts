import { computed, ref } from 'vue'
import { onGrid, quantityGrid } from '@/utils/quantityGrid'

/**
 * How many pieces somebody wants, from one up to `most`. A number that was typed shows until its field is left; what
 * counts, and has to show its price, is the one that can be had.
 */
export function useQuantity(most: () => number) {
  const typed = ref<number | string>(1)
  const grid = computed(() => quantityGrid({}, Math.max(1, most())))
  const number = computed(() => onGrid(typed.value, grid.value))
  return { typed, grid, number }
}
