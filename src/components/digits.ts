import type { Directive } from 'vue'

/** A field for so many digits and nothing else; the blanks and the country code of a pasted number fall away. */
export const vDigits: Directive<HTMLInputElement, number> = {
  created(input, { value: most }) {
    if (!most) return
    input.inputMode = 'numeric'
    const clean = () => (input.value = input.value.replace(/^\s*\+86|\D/g, '').slice(0, most))
    // Before the listener of `v-model`.
    input.addEventListener('input', clean, { capture: true })
  },
}
