import { fetchScript } from '../fetchScript'
import { oncePerVisit, showPopup } from '../popup'

/** Reads a code with the camera, from a picture, or as the member types it; nothing when the member gives up or leaves. */
export const scanCode = oncePerVisit(async (isHere, { onlyQr = false } = {}): Promise<string | undefined> => {
  const { default: ScannerView } = await fetchScript(import('./ScannerView.vue'))
  return isHere() ? showPopup<string>(ScannerView, onAnswer => ({ onlyQr, onAnswer })) : undefined
})
