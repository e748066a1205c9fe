import { readFile } from 'node:fs/promises'
import { createRequire } from 'node:module'
import type { Locator } from '@playwright/test'
import { prepareZXingModule, readBarcodes } from 'zxing-wasm/reader'

const wasm = await readFile(createRequire(import.meta.url).resolve('zxing-wasm/reader/zxing_reader.wasm'))
prepareZXingModule({ overrides: { wasmBinary: new Uint8Array(wasm).buffer } })

/** Reads the code that this part of the screen shows, as a till's scanner does. Waits until there is one. */
export async function scan(part: Locator): Promise<string> {
  for (;;) {
    const [code] = await readBarcodes(await part.screenshot())
    if (code?.text) return code.text
  }
}
