import { showPopup } from '../popup'

/** Reads a code with the camera, from a picture, or as the member types it; nothing when the member gives up. */
export async function scanCode({ onlyQr = false } = {}): Promise<string | undefined> {
  const { default: ScannerView } = await import('./ScannerView.vue')
  return showPopup<string>(ScannerView, onAnswer => ({ onlyQr, onAnswer }))
}
