import { BarcodeDetector, prepareZXingModule } from 'barcode-detector/ponyfill'
import wasm from 'zxing-wasm/reader/zxing_reader.wasm?url'

prepareZXingModule({ overrides: { locateFile: () => wasm } })

const anyCode = new BarcodeDetector()
const qrCode = new BarcodeDetector({ formats: ['qr_code'] })

type Picture = Blob | HTMLVideoElement | HTMLImageElement

export async function readCode(picture: Picture, onlyQr: boolean): Promise<string | undefined> {
  const [code] = await (onlyQr ? qrCode : anyCode).detect(picture)
  return code?.rawValue
}
