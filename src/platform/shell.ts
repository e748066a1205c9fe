export const closeSplash = (): void => document.getElementById('splash')?.remove()

/** Rejects when the app stays open: a browser closes only windows that a page has opened. */
export async function exitApp(): Promise<void> {
  window.close()
  if (!window.closed) throw new Error('exitApp:fail')
}
