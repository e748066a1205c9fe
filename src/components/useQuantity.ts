import { computed, ref } from 'vue'
import { num } from '@/utils/values'

/**
 * How many pieces somebody wants, from one up to `most`. A number that was typed shows until its field is left; what
 * counts, and has to show its price, is the one that can be had.
 */
export function useQuantity(most: () => number) {
  const typed = ref<number | string>(1)
  const max = computed(() => Math.max(1, most()))
  const number = computed(() => Math.min(Math.max(1, Math.trunc(num(typed.value))), max.value))
  return { typed, max, number }
}
