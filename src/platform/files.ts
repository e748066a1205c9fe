import { hideLoading, showLoading, toast } from './feedback'

export interface ChosenImage {
  file: File
  /** Shows the picture as long as the app runs. */
  url: string
  name: string
  width: number
  height: number
}

/** What tells pictures from others, also once they have been chosen anew after a reload, in whatever order. */
export const pictureMarks = (pictures: ChosenImage[]): string[] =>
  pictures.map(({ name, file }) => `${name} ${file.size}`).sort()

export interface ImageChoice {
  count?: number
  /** Left out, the phone offers both. */
  source?: 'album' | 'camera'
}

/** Lets the member choose files of a type; none when the choice is cancelled. Some phones let them choose too many. */
export function chooseFiles(accept: string, { count = 1, source }: ImageChoice = {}): Promise<File[]> {
  const input = Object.assign(document.createElement('input'), { type: 'file', accept, multiple: count > 1 })
  if (source === 'camera') input.capture = 'environment'
  return new Promise(resolve => {
    input.oncancel = () => resolve([])
    input.onchange = () => resolve([...(input.files ?? [])])
    input.click()
  })
}

/** As large as is good for a screen. */
const LONGEST_SIDE = 2000
/** Phones draw nothing on a larger one. */
const LARGEST_CANVAS = 4096
const QUALITY = 0.8

/**
 * A photo as it shows, without what the camera wrote into the file, such as the place. What moves or is drawn stays as
 * it is. Rejects what the browser can't show.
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
  /** How large each file may be, and what is said about a larger one: then none is taken. */
  megabytes?: number
  tooLarge?: string
  /** Keeps the size of the picture. */
  whole?: boolean
}

/** Lets the member choose pictures to send, and says which of them it doesn't take. */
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

/** The address that holds all of a file itself. */
export const dataUrl = (file: Blob): Promise<string> =>
  new Promise((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve(reader.result as string)
    reader.onerror = () => reject(reader.error)
    reader.readAsDataURL(file)
  })
