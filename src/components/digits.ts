import type { Directive } from 'vue'

/** A field for so many digits and nothing else; the blanks in a pasted number fall away. */
export const vDigits: Directive<HTMLInputElement, number> = {
  created(input, { value: most }) {
    if (!most) return
    input.inputMode = 'numeric'
    const clean = () => (input.value = input.value.replace(/\D/g, '').slice(0, most))
    // Before the listener of `v-model`.
    input.addEventListener('input', clean, { capture: true })
  },
}
