import { fetchScript } from '../fetchScript'
import { showPopup } from '../popup'

let isScanning = false

/** Reads a code with the camera, from a picture, or as the member types it; nothing when the member gives up. */
export async function scanCode({ onlyQr = false } = {}): Promise<string | undefined> {
  if (isScanning) return undefined
  isScanning = true
  try {
    const { default: ScannerView } = await fetchScript(import('./ScannerView.vue'))
    return await showPopup<string>(ScannerView, onAnswer => ({ onlyQr, onAnswer }))
  } finally {
    isScanning = false
  }
}
