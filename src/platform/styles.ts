function load(): Promise<void> {
  const start = document.querySelector<HTMLLinkElement>('link[data-all]')
  if (!start) return Promise.resolve()
  const all = start.cloneNode() as HTMLLinkElement
  all.href = start.dataset.all!
  delete all.dataset.all
  return new Promise((resolve, reject) => {
    all.onload = () => {
      start.remove()
      resolve()
    }
    all.onerror = () => {
      all.remove()
      reject(new Error('loadStyles: fail'))
    }
    start.after(all)
  })
}

let loading: Promise<void> | undefined

/** Replaces the first style sheet, which is only for the start and the home tab, by the one for all screens. */
export const loadStyles = (): Promise<void> =>
  (loading ??= load().catch(failure => {
    loading = undefined
    throw failure
  }))

/** Loads a screen, or a part of one, with the styles that it needs. */
export const styled =
  <T>(load: () => Promise<T>) =>
  async (): Promise<T> =>
    (await Promise.all([load(), loadStyles()]))[0]
