import { onScopeDispose, ref } from 'vue'
import { isCalm } from '@/utils/motion'

interface Run {
  /** The cells in the order in which they light up. */
  order: () => number[]
  /** How many steps a run takes before it may end. */
  least: number
  /** How long a step lasts, in ms. */
  pace: (step: number, left: number) => number
}

/** A light that runs from cell to cell. It starts at the cell where it last stopped, and ends at a chosen cell. */
export function useRunningLight({ order, least, pace }: Run) {
  const lit = ref<number>()
  let timer: ReturnType<typeof setTimeout>
  onScopeDispose(() => clearTimeout(timer))

  /** Runs the light to the cell `target`. If there is no such cell, the light stops after `least` steps. */
  async function run(target?: number): Promise<void> {
    const cells = order()
    const from = cells.indexOf(lit.value ?? NaN)
    const cellAfter = (steps: number) => cells[(from + steps) % cells.length]
    const further = cells.findIndex((_, more) => cellAfter(least + more) === target)
    const steps = least + Math.max(0, further)

    for (let step = isCalm() ? steps : 1; step <= steps; step++) {
      lit.value = cellAfter(step)
      if (step < steps) await new Promise<void>(next => (timer = setTimeout(next, pace(step, steps - step))))
    }
  }

  return { lit, run }
}
