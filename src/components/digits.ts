import type { Directive } from 'vue'

/** Applies `clean` to the text in a field whenever the member changes it, before `v-model` reads it. */
const filter = (input: HTMLInputElement, clean: (text: string) => string) =>
  input.addEventListener('input', () => (input.value = clean(input.value)), { capture: true })

/** Lets a field take only digits, at most as many as the directive says. Drops the country code of a pasted number. */
export const vDigits: Directive<HTMLInputElement, number> = {
  created(input, { value: most }) {
    if (!most) return
    input.inputMode = 'numeric'
    filter(input, text => text.replace(/^\D*\+86|\D/g, '').slice(0, most))
  },
}

/** Lets a field take only a number, which may have a decimal point. Does nothing if the directive's value is false. */
export const vNumber: Directive<HTMLInputElement, boolean> = {
  created(input, { value: isNumber }) {
    if (!isNumber) return
    input.inputMode = 'decimal'
    filter(input, text => text.replace(/[^\d.]/g, '').replace(/(\..*)\..*/, '$1'))
  },
}

const idNumber = (text: string) => text.replace(/[^\dX]|X(?=.*[\dX])/gi, '').slice(0, 18)

/** Lets a field take only the number of an ID card, which may end in an X. */
export const vIdNumber: Directive<HTMLInputElement> = {
  created: input => filter(input, text => idNumber(text.toUpperCase())),
}
