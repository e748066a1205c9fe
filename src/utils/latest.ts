/** Lets only the newest answer count: `latest(work)` never settles once a newer call has begun. */
export function latest() {
  let calls = 0
  return async <T>(work: Promise<T>): Promise<T> => {
    const call = ++calls
    const superseded = new Promise<never>(() => {})
    try {
      const value = await work
      return call === calls ? value : superseded
    } catch (error) {
      if (call === calls) throw error
      return superseded
    }
  }
}
