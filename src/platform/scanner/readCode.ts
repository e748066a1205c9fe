import { BarcodeDetector, prepareZXingModule, purgeZXingModule } from 'barcode-detector/ponyfill'
import wasm from 'zxing-wasm/reader/zxing_reader.wasm?url'
import { startsAnew } from '../appInfo'

const overrides = { locateFile: () => wasm }
/** Must run before the first detector is made: otherwise, the package fetches its WebAssembly from a foreign host. */
const nameFile = () => prepareZXingModule({ overrides })
nameFile()

const anyCode = new BarcodeDetector()
const qrCode = new BarcodeDetector({ formats: ['qr_code'] })

type Picture = Blob | HTMLVideoElement | HTMLImageElement

/** Fetches the file that finds codes in pictures. After a failure, the next call tries again. */
export async function prepareReader(): Promise<void> {
  try {
    await prepareZXingModule({ overrides, fireImmediately: true })
  } catch (error) {
    // Otherwise the package would remember this failure, and never fetch the file again.
    purgeZXingModule()
    nameFile()
    void startsAnew()
    throw error
  }
}

export async function readCode(picture: Picture, onlyQr: boolean): Promise<string | undefined> {
  await prepareReader()
  const [code] = await (onlyQr ? qrCode : anyCode).detect(picture)
  return code?.rawValue
}
