import { create } from 'qrcode'
import { toFixed } from '@/utils/money'
import { num, type Readable } from '@/utils/values'

/** What a link or poster shows of a product. */
export interface SharedGoods {
  name: string
  brief?: string
  price?: Readable
  /** The former price, struck through beside `price`. */
  marketPrice?: Readable
  picture?: string
  /** The path of the product's page in the app, with the query that names the product. */
  path: string
}

const [width, height] = [414, 680]
const left = 27
const inner = 360
const codeSize = 126

const font = (size: number) =>
  `400 ${size}px PingFangSC-Regular, "Microsoft YaHei", "Noto Sans CJK SC", Helvetica, Arial, sans-serif`

function linesOf(canvas: CanvasRenderingContext2D, text: string, room: number, most: number): string[] {
  const lines: string[] = []
  let rest = [...text]
  while (rest.length && lines.length < most) {
    let end = 1
    while (end < rest.length && canvas.measureText(rest.slice(0, end + 1).join('')).width < room) end++
    lines.push(rest.slice(0, end).join(''))
    rest = rest.slice(end)
  }
  if (rest.length) lines[most - 1] = `${[...lines[most - 1]!].slice(0, -1).join('')}...`
  return lines
}

/** Writes a text from the height `top` downwards, and gives the height at which the text ends. */
function write(
  canvas: CanvasRenderingContext2D,
  text: string,
  { x = left, top, size, room, most = 2 }: { x?: number; top: number; size: number; room: number; most?: number },
): number {
  canvas.font = font(size)
  const step = size + 6
  const lines = linesOf(canvas, text, room, most)
  lines.forEach((line, index) => canvas.fillText(line, x, top + index * step))
  return top + lines.length * step
}

async function loadPicture(url: string): Promise<HTMLImageElement> {
  const picture = Object.assign(new Image(), { crossOrigin: 'anonymous', src: url })
  await picture.decode()
  return picture
}

function drawPicture(canvas: CanvasRenderingContext2D, picture: HTMLImageElement, top: number): void {
  const scale = inner / Math.max(picture.naturalWidth, picture.naturalHeight)
  const [wide, high] = [picture.naturalWidth * scale, picture.naturalHeight * scale]
  canvas.drawImage(picture, left + (inner - wide) / 2, top + (inner - high) / 2, wide, high)
}

function drawCode(canvas: CanvasRenderingContext2D, text: string, top: number): void {
  const { data, size } = create(text, { errorCorrectionLevel: 'M' }).modules
  const module = codeSize / size
  canvas.fillStyle = '#000000'
  data.forEach((dark, at) => {
    if (!dark) return
    const [x, y] = [left + (at % size) * module, top + Math.floor(at / size) * module]
    canvas.fillRect(x, y, module + 0.3, module + 0.3)
  })
}

const amount = (value: Readable) => `¥${toFixed(num(value))}`

/**
 * Draws a poster of a product with a QR code for `url`, and gives the poster as a data URL. The price is written in
 * `color`. Rejects when the product's picture can't be loaded.
 */
export async function drawPoster(goods: SharedGoods, url: string, color: string): Promise<string> {
  const picture = goods.picture ? await loadPicture(goods.picture) : undefined
  const board = Object.assign(document.createElement('canvas'), { width: 2 * width, height: 2 * height })
  const canvas = board.getContext('2d')!
  canvas.scale(2, 2)
  canvas.fillStyle = '#ffffff'
  canvas.fillRect(0, 0, width, height)

  canvas.textBaseline = 'top'
  canvas.fillStyle = '#333333'
  const nameEnd = write(canvas, goods.name, { top: left, size: 23, room: inner })

  canvas.textBaseline = 'middle'
  const priceLine = nameEnd + 34
  canvas.font = font(23)
  canvas.fillStyle = color
  canvas.fillText(amount(goods.price), left, priceLine)
  if (num(goods.marketPrice)) {
    const text = amount(goods.marketPrice)
    const x = left + canvas.measureText(amount(goods.price)).width + 16
    canvas.font = font(17)
    canvas.fillStyle = 'rgb(148, 148, 148)'
    canvas.fillText(text, x, priceLine)
    canvas.fillRect(x, priceLine, canvas.measureText(text).width, 1)
  }

  const pictureTop = priceLine + 23 + 13
  if (picture) drawPicture(canvas, picture, pictureTop)
  const below = pictureTop + inner
  drawCode(canvas, url, below + 22)

  const x = left + codeSize + 30
  canvas.fillStyle = '#333333'
  const briefEnd = goods.brief && write(canvas, goods.brief, { x, top: below + 45, size: 22, room: inner - 156 })
  canvas.font = font(14)
  canvas.fillStyle = 'rgb(153, 153, 153)'
  canvas.fillText('长按/扫描二维码了解商品详情', x, briefEnd ? briefEnd + 30 : below + 85)
  return board.toDataURL('image/png')
}
