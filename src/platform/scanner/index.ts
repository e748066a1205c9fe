import { fetchScript } from '../fetchScript'
import { showPopup, thisVisit } from '../popup'

/** Whether the tap before it still waits for its scanner on the page in view. */
let isScanning = () => false

/** Reads a code with the camera, from a picture, or as the member types it; nothing when the member gives up or leaves. */
export async function scanCode({ onlyQr = false } = {}): Promise<string | undefined> {
  if (isScanning()) return undefined
  const isHere = thisVisit()
  isScanning = isHere
  try {
    const { default: ScannerView } = await fetchScript(import('./ScannerView.vue'))
    return isHere() ? await showPopup<string>(ScannerView, onAnswer => ({ onlyQr, onAnswer })) : undefined
  } finally {
    if (isScanning === isHere) isScanning = () => false
  }
}
