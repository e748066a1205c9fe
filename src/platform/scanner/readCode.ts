import { BarcodeDetector, prepareZXingModule, purgeZXingModule } from 'barcode-detector/ponyfill'
import wasm from 'zxing-wasm/reader/zxing_reader.wasm?url'
import { startsAnew } from '../appInfo'

const overrides = { locateFile: () => wasm }
/** The package fetches its file as soon as a detector is made, and from a foreign host where it knows of no other. */
const nameFile = () => prepareZXingModule({ overrides })
nameFile()

const anyCode = new BarcodeDetector()
const qrCode = new BarcodeDetector({ formats: ['qr_code'] })

type Picture = Blob | HTMLVideoElement | HTMLImageElement

/** Fetches what finds codes in pictures; after a failure the next call does so again. */
export async function prepareReader(): Promise<void> {
  try {
    await prepareZXingModule({ overrides, fireImmediately: true })
  } catch (error) {
    // The package would keep the failure for good.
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
