/**
 * True on iPhones and iPads: only their engine knows this property. Unlike `device()`, it also finds iPads that call
 * themselves Macs.
 */
export const isAppleTouch = CSS.supports('-webkit-touch-callout', 'none')

export const closeSplash = (): void => document.getElementById('splash')?.remove()

/** Rejects when the app stays open: a browser closes only windows that a page has opened. */
export async function exitApp(): Promise<void> {
  window.close()
  if (!window.closed) throw new Error('exitApp:fail')
}
