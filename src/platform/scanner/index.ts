import { fetchScript } from '../fetchScript'
import { oncePerVisit, showPopup } from '../popup'

/** Reads a code from the camera or a picture, or lets the member type it; undefined when they give up or leave. */
export const scanCode = oncePerVisit(async (isHere, { onlyQr = false } = {}): Promise<string | undefined> => {
  const { default: ScannerView } = await fetchScript(import('./ScannerView.vue'))
  return isHere() ? showPopup<string>(ScannerView, onAnswer => ({ onlyQr, onAnswer })) : undefined
})
