/*
 * Picks the first offered encoding that a request's headers name and compresses text or bytes with
 * it; the names in `Encoding` are also the keys of `pack`, so both must change together.
 */
import type { IncomingHttpHeaders } from 'node:http'
import { promisify } from 'node:util'
import { brotliCompress, constants, gzip } from 'node:zlib'

export type Encoding = 'br' | 'gzip'

/** The first of the offered encodings that the browser accepts. */
export const encodingFor = (headers: IncomingHttpHeaders, ...offered: Encoding[]): Encoding | undefined =>
  offered.find(name => String(headers['accept-encoding']).includes(name))

type Plain = string | Uint8Array

export const pack = {
  br: (plain: Plain) => promisify(brotliCompress)(plain, { params: { [constants.BROTLI_PARAM_QUALITY]: 9 } }),
  gzip: (plain: Plain) => promisify(gzip)(plain),
}
