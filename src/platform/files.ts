import { hideLoading, showLoading, toast } from './feedback'

export interface ChosenImage {
  file: File
  /** An address that shows the picture until the app is closed or reloaded. */
  url: string
  name: string
  width: number
  height: number
}

/** Identifies each picture by a text made of its name and size. The order of the pictures makes no difference. */
export const pictureMarks = (pictures: ChosenImage[]): string[] =>
  pictures.map(({ name, file }) => `${name} ${file.size}`).sort()

export interface ImageChoice {
  count?: number
  /** By default, the phone offers both. */
  source?: 'album' | 'camera'
}

/** Lets the member choose files of a type; none when they cancel. Some phones let them choose more than `count`. */
export function chooseFiles(accept: string, { count = 1, source }: ImageChoice = {}): Promise<File[]> {
  const input = Object.assign(document.createElement('input'), {
    type: 'file',
    accept,
    multiple: count > 1,
    hidden: true,
  })
  if (source === 'camera') input.capture = 'environment'
  // A phone short of memory would drop an input that isn't on the page, and the photo with it.
  document.body.append(input)
  return new Promise<File[]>(resolve => {
    input.oncancel = () => resolve([])
    input.onchange = () => resolve([...(input.files ?? [])])
    input.click()
  }).finally(() => input.remove())
}

/** The longest side of a photo in pixels, enough for a screen. */
const LONGEST_SIDE = 2000
/** The longest side of a canvas in pixels: phones draw nothing on a larger one. */
const LARGEST_CANVAS = 4096
const QUALITY = 0.8

/**
 * Draws a photo anew as a JPEG, scaled down to `longestSide`. The new file lacks what the camera wrote into the old
 * one, such as the place. GIF and SVG files stay as they are. Rejects when the browser can't show the picture.
 */
async function redraw(file: File, longestSide: number): Promise<ChosenImage> {
  const url = URL.createObjectURL(file)
  const picture = Object.assign(new Image(), { src: url })
  await picture.decode()
  const { naturalWidth, naturalHeight } = picture
  if (/gif|svg/.test(file.type)) return { file, url, name: file.name, width: naturalWidth, height: naturalHeight }
  const scale = Math.min(1, longestSide / Math.max(naturalWidth, naturalHeight))
  const [width, height] = [naturalWidth, naturalHeight].map(side => Math.round(side * scale)) as [number, number]
  const board = Object.assign(document.createElement('canvas'), { width, height })
  const canvas = board.getContext('2d')!
  canvas.fillStyle = '#ffffff'
  canvas.fillRect(0, 0, width, height)
  canvas.drawImage(picture, 0, 0, width, height)
  URL.revokeObjectURL(url)
  const drawn = await new Promise<Blob | null>(resolve => board.toBlob(resolve, 'image/jpeg', QUALITY))
  if (!drawn) throw {}
  const name = `${file.name.replace(/\.\w+$/, '')}.jpg`
  const photo = new File([drawn], name, { type: 'image/jpeg' })
  return { file: photo, url: URL.createObjectURL(photo), name, width, height }
}

interface PictureChoice extends ImageChoice {
  /** The largest size that a file may have. If a chosen file is larger, `tooLarge` is shown and no file is accepted. */
  megabytes?: number
  tooLarge?: string
  /** Keeps the size of a picture, unless it is too large to draw. */
  whole?: boolean
}

/** Lets the member choose pictures to send, and tells them when some of the pictures can't be used. */
export async function chooseImages({ megabytes = Infinity, tooLarge, whole, ...choice }: PictureChoice = {}) {
  const { count = 1 } = choice
  const chosen = await chooseFiles('image/*', choice)
  if (chosen.some(({ size }) => size > megabytes * 2 ** 20)) {
    toast(tooLarge)
    return []
  }
  if (!chosen.length) return []
  const files = chosen.slice(0, count)
  const images: ChosenImage[] = []
  showLoading('正在处理图片...', true)
  for (const file of files) {
    const image = await redraw(file, whole ? LARGEST_CANVAS : LONGEST_SIDE).catch(() => undefined)
    if (image) images.push(image)
  }
  hideLoading()
  if (images.length < files.length) toast('有图片无法打开，请换一张')
  else if (files.length < chosen.length) toast(`只能再添加${count}张，其余图片未添加`)
  return images
}

/** Turns a file into a `data:` address, which holds all of its content. */
export const dataUrl = (file: Blob): Promise<string> =>
  new Promise((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve(reader.result as string)
    reader.onerror = () => reject(reader.error)
    reader.readAsDataURL(file)
  })
