import { h, inject, provide, type FunctionalComponent, type InjectionKey } from 'vue'

const isHeaded: InjectionKey<boolean> = Symbol('headed')

/** Call this in a part of a page that has a heading: the headings of the cards inside are then a level lower. */
export const headCards = () => provide(isHeaded, true)

/** The heading of a card: `h2`, or `h3` inside a part of the page that has a heading itself. */
export const CardHeading: FunctionalComponent = (_, { slots }) =>
  h(inject(isHeaded, false) ? 'h3' : 'h2', slots.default?.())
