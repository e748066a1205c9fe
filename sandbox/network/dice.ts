/** Random numbers that are the same at every start. Each seed gives its own series. */
export function dice(seed: string) {
  let state = [...seed].reduce((hash, letter) => Math.imul(hash ^ letter.codePointAt(0)!, 16777619), 2166136261)
  const next = () => {
    state = (state + 0x6d2b79f5) | 0
    let mixed = Math.imul(state ^ (state >>> 15), state | 1)
    mixed ^= mixed + Math.imul(mixed ^ (mixed >>> 7), mixed | 61)
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32
  }
  const between = (low: number, high: number) => low + Math.floor(next() * (high - low + 1))
  const chance = (share: number) => next() < share
  return {
    between,
    chance,
    pick: <Item>(list: readonly Item[]) => list[between(0, list.length - 1)]!,
    /** A part of the list, in its order. */
    some: <Item>(list: readonly Item[], share = 0.5) => list.filter(() => chance(share)),
  }
}

export type Dice = ReturnType<typeof dice>
