import { h, inject, provide, type FunctionalComponent, type InjectionKey } from 'vue'

const isHeaded: InjectionKey<boolean> = Symbol('headed')

/** For a part of a page that has a heading of its own: those of the cards in it come a level below. */
export const headCards = () => provide(isHeaded, true)

/** The heading of a card: right below that of its page, or of the part that it stands in. */
export const CardHeading: FunctionalComponent = (_, { slots }) =>
  h(inject(isHeaded, false) ? 'h3' : 'h2', slots.default?.())
