export interface ChosenImage {
  file: File
  /** Shows the picture as long as the app runs. */
  url: string
  name: string
  size: number
}

export interface ImageChoice {
  count?: number
  /** Left out, the phone offers both. */
  source?: 'album' | 'camera'
}

/** Lets the member choose files of a type; none when the choice is cancelled. */
export function chooseFiles(accept: string, { count = 1, source }: ImageChoice = {}): Promise<File[]> {
  const input = Object.assign(document.createElement('input'), { type: 'file', accept, multiple: count > 1 })
  if (source === 'camera') input.capture = 'environment'
  return new Promise(resolve => {
    input.oncancel = () => resolve([])
    input.onchange = () => resolve([...(input.files ?? [])].slice(0, count))
    input.click()
  })
}

export async function chooseImages(choice?: ImageChoice): Promise<ChosenImage[]> {
  const files = await chooseFiles('image/*', choice)
  return files.map(file => ({ file, url: URL.createObjectURL(file), name: file.name, size: file.size }))
}

/** The address that holds all of a file itself. */
export const dataUrl = (file: Blob): Promise<string> =>
  new Promise((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve(reader.result as string)
    reader.onerror = () => reject(reader.error)
    reader.readAsDataURL(file)
  })

const LONGEST_SIDE = 2000
const QUALITY = 0.8

/** A photo as small as is good for a screen. What the browser can't draw, or what moves, stays as it is. */
export async function shrinkImage(file: Blob): Promise<{ file: Blob; width?: number; height?: number }> {
  if (/gif|svg/.test(file.type)) return { file }
  const picture = await createImageBitmap(file).catch(() => undefined)
  if (!picture) return { file }
  const scale = Math.min(1, LONGEST_SIDE / Math.max(picture.width, picture.height))
  const [width, height] = [picture.width, picture.height].map(side => Math.round(side * scale)) as [number, number]
  const board = Object.assign(document.createElement('canvas'), { width, height })
  const canvas = board.getContext('2d')!
  canvas.fillStyle = '#ffffff'
  canvas.fillRect(0, 0, width, height)
  canvas.drawImage(picture, 0, 0, width, height)
  picture.close()
  const smaller = await new Promise<Blob | null>(resolve => board.toBlob(resolve, 'image/jpeg', QUALITY))
  return { file: smaller && smaller.size < file.size ? smaller : file, width, height }
}

async function openFolder(path: string[], create = false): Promise<FileSystemDirectoryHandle> {
  let folder = await navigator.storage.getDirectory()
  for (const name of path) folder = await folder.getDirectoryHandle(name, { create })
  return folder
}

const split = (path: string) => {
  const names = path.split('/')
  return { folder: names.slice(0, -1), name: names.at(-1)! }
}

/**
 * The app's private documents folder. Paths are names joined by "/".
 * A write replaces the whole file at its end, so that writes take turns, those of other windows too.
 */
export const documents = {
  append: (path: string, text: string): Promise<void> =>
    navigator.locks.request('documents', async () => {
      const { folder, name } = split(path)
      const file = await (await openFolder(folder, true)).getFileHandle(name, { create: true })
      const writer = await file.createWritable({ keepExistingData: true })
      await writer.write({ type: 'write', position: (await file.getFile()).size, data: text })
      await writer.close()
    }),

  /** The names in a folder, in order; rejects when there is no such folder. */
  async list(path: string): Promise<string[]> {
    const names: string[] = []
    for await (const name of (await openFolder(path.split('/'))).keys()) names.push(name)
    return names.sort()
  },

  /** Removes a file, or a folder with all that it holds. */
  async remove(path: string): Promise<void> {
    const { folder, name } = split(path)
    await (await openFolder(folder)).removeEntry(name, { recursive: true })
  },
}
