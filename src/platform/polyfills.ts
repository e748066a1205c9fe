/**
 * What the app uses although phones of 2021 lack it. Import this file before all others. Types refuse other functions of
 * the language that are as new, and lint refuses most of the browser's.
 */

type Fits<T, Answer = unknown> = (value: T, index: number, list: readonly T[]) => Answer

interface Reads<T> {
  at(index: number): T | undefined
  findLast<Found extends T>(fits: (value: T, index: number, list: readonly T[]) => value is Found): Found | undefined
  findLast(fits: Fits<T>): T | undefined
  findLastIndex(fits: Fits<T>): number
  toReversed(): T[]
  toSorted(compare?: (one: T, other: T) => number): T[]
}

declare global {
  interface Array<T> extends Reads<T> {}
  interface ReadonlyArray<T> extends Reads<T> {}
  interface String {
    at(index: number): string | undefined
  }
  interface ObjectConstructor {
    hasOwn(owner: object, name: PropertyKey): boolean
  }
}

export {}

function add<Owner extends object>(owner: Owner, parts: Record<string, unknown> & ThisType<Owner>): void {
  for (const [name, value] of Object.entries(parts))
    if (!(name in owner)) Object.defineProperty(owner, name, { value, writable: true, configurable: true })
}

function at(this: ArrayLike<unknown>, index: number) {
  return this[index < 0 ? this.length + index : index]
}

add(String.prototype, {
  at,
  replaceAll(from: string | RegExp, to: string) {
    return typeof from === 'string' ? this.split(from).join(to) : this.replace(from, to)
  },
})
add(Array.prototype as unknown[], {
  at,
  findLastIndex(fits: Fits<unknown>) {
    let index = this.length
    while (index-- && !fits(this[index], index, this));
    return index
  },
  findLast(fits: Fits<unknown>) {
    return this[this.findLastIndex(fits)]
  },
  toReversed() {
    return [...this].reverse()
  },
  toSorted(compare?: (one: unknown, other: unknown) => number) {
    return [...this].sort(compare)
  },
})
add(Object, { hasOwn: (owner: object, name: PropertyKey) => Object.prototype.hasOwnProperty.call(owner, name) })
add(Promise, {
  any: (tries: Promise<unknown>[]) =>
    new Promise((resolve, reject) => {
      const errors: unknown[] = []
      let left = tries.length
      for (const [index, one] of tries.entries())
        one.then(resolve, error => {
          errors[index] = error
          if (!--left) reject({ errors })
        })
    }),
})
add(AbortSignal, {
  timeout(time: number) {
    const request = new AbortController()
    setTimeout(() => request.abort(), time)
    return request.signal
  },
})
add(globalThis, {
  reportError: (error: unknown) =>
    setTimeout(() => {
      throw error
    }),
})

/**
 * What is `inert` takes neither taps nor the focus. Vue must find the property: otherwise it writes `inert="false"`, which
 * counts as true.
 */
if (!('inert' in HTMLElement.prototype)) {
  const leave = () => {
    const { activeElement } = document
    if (activeElement?.closest('[inert]')) (activeElement as HTMLElement).blur()
  }
  Object.defineProperty(HTMLElement.prototype, 'inert', {
    get(this: HTMLElement) {
      return this.hasAttribute('inert')
    },
    set(this: HTMLElement, isInert: boolean) {
      this.toggleAttribute('inert', isInert)
      this.ariaHidden = isInert ? 'true' : null
      leave()
    },
  })
  addEventListener('focusin', leave)
  const style = document.createElement('style')
  style.textContent = '[inert],[inert] *{pointer-events:none!important}'
  document.head.append(style)
}

/** The height that the browser's own bars leave to the page. Where browsers know `dvh`, `base.css` sets it. */
if (!CSS.supports('height', '1dvh')) {
  const measure = () => document.documentElement.style.setProperty('--screen', `${innerHeight}px`)
  addEventListener('resize', measure)
  measure()
}
