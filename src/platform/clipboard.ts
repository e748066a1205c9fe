/** Copies a text by selecting it, and gives false when the browser refuses. */
function copySelected(text: string): boolean {
  const used = document.activeElement as HTMLElement | null
  const area = Object.assign(document.createElement('textarea'), { value: text, readOnly: true })
  area.style.cssText = 'position:fixed;opacity:0'
  document.body.append(area)
  area.select()
  const copied = document.execCommand('copy')
  area.remove()
  used?.focus({ preventScroll: true })
  return copied
}

/** Rejects when the phone refuses. */
export async function copyText(text: string): Promise<void> {
  try {
    await navigator.clipboard.writeText(text)
  } catch {
    // Pages without HTTPS have no `navigator.clipboard`, and in the browsers inside Android apps it always refuses.
    if (!copySelected(text)) throw new Error('copyText: fail')
  }
}
