/**
 * Types just the `CODE128` encoder, imported by its deep path.
 */
declare module 'jsbarcode/bin/barcodes/CODE128/index.js' {
  export class CODE128 {
    constructor(text: string, options: object)
    encode(): { data: string }
  }
}
