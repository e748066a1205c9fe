import { readFile } from 'node:fs/promises'
import { createRequire } from 'node:module'
import type { Locator } from '@playwright/test'
import { prepareZXingModule, readBarcodes } from 'zxing-wasm/reader'

const wasm = await readFile(createRequire(import.meta.url).resolve('zxing-wasm/reader/zxing_reader.wasm'))
prepareZXingModule({ overrides: { wasmBinary: new Uint8Array(wasm).buffer } })

/** What a till's scanner reads from this part of the screen, held there until it has read something. */
export async function scan(part: Locator): Promise<string> {
  for (;;) {
    const [code] = await readBarcodes(await part.screenshot())
    if (code?.text) return code.text
  }
}
