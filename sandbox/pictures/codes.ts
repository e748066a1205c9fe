/*
 * Turns text into PNG pictures of a barcode or a QR code: both functions write the code as rows of
 * "0" and "1" with a pale margin, and `png` enlarges and packs them.
 */
import { crc32, deflateSync } from 'node:zlib'
import { CODE128 } from 'jsbarcode/bin/barcodes/CODE128/index.js'
import { create } from 'qrcode'

/**
 * The length counts the data alone, but the checksum covers the type as well.
 */
function chunk(type: string, data: Uint8Array) {
  const body = Buffer.concat([Buffer.from(type), data])
  const frame = Buffer.alloc(8)
  frame.writeUInt32BE(data.length)
  frame.writeUInt32BE(crc32(body), 4)
  return Buffer.concat([frame.subarray(0, 4), body, frame.subarray(4)])
}

/** A black and white PNG in Base64. In the rows "1" stands for a dark field, `width` × `height` dots large. */
function png(rows: string[], width: number, height: number) {
  const lines = rows.flatMap(row => {
    const dots = [...row].flatMap(field => Array<number>(width).fill(field === '1' ? 0 : 255))
    // Each line of a PNG begins with the number of its filter; 0 leaves the dots as they are.
    return Array<Buffer>(height).fill(Buffer.from([0, ...dots]))
  })
  const header = Buffer.alloc(13)
  header.writeUInt32BE(rows[0]!.length * width)
  header.writeUInt32BE(lines.length, 4)
  header[8] = 8
  return Buffer.concat([
    Buffer.from('\x89PNG\r\n\x1a\n', 'latin1'),
    chunk('IHDR', header),
    chunk('IDAT', deflateSync(Buffer.concat(lines))),
    chunk('IEND', new Uint8Array()),
  ]).toString('base64')
}

/**
 * Gives `undefined` for an empty text and for characters outside ASCII.
 */
export function barcode(text: string): string | undefined {
  const quiet = '0'.repeat(10)
  return /^\p{ASCII}+$/u.test(text) ? png([quiet + new CODE128(text, {}).encode().data + quiet], 3, 140) : undefined
}

export function qrCode(text: string): string {
  const { data, size } = create(text).modules
  const quiet = '0'.repeat(4)
  // The 8 counts the margin on both sides: a code of 21 fields becomes 29 fields, or 290 dots,
  // wide.
  const empty = Array<string>(4).fill('0'.repeat(size + 8))
  const rows = Array.from({ length: size }, (_, row) =>
    Array.from(data.subarray(row * size, (row + 1) * size), Number).join(''),
  )
  return png([...empty, ...rows.map(row => quiet + row + quiet), ...empty], 10, 10)
}
