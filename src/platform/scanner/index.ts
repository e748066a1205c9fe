import { fetchScript } from '../fetchScript'
import { showPopup, thisVisit } from '../popup'

let isScanning = false

/** Reads a code with the camera, from a picture, or as the member types it; nothing when the member gives up or leaves. */
export async function scanCode({ onlyQr = false } = {}): Promise<string | undefined> {
  if (isScanning) return undefined
  isScanning = true
  const isHere = thisVisit()
  try {
    const { default: ScannerView } = await fetchScript(import('./ScannerView.vue'))
    return isHere() ? await showPopup<string>(ScannerView, onAnswer => ({ onlyQr, onAnswer })) : undefined
  } finally {
    isScanning = false
  }
}
