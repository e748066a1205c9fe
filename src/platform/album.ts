import { toast } from './feedback'
import { isAppleTouch } from './shell'

const types = ['image/png', 'image/jpeg', 'image/gif', 'image/webp', 'image/svg+xml']

/**
 * Browsers inside other apps ignore downloads, and iPhones put them among the files. A long press on a picture saves it
 * to the photos there.
 */
const canDownload = () => !isAppleTouch && !/MicroMessenger|AlipayClient|DingTalk|; wv\)/.test(navigator.userAgent)

/** Downloads a picture. Rejects when it can't be fetched. */
async function download(url: string): Promise<void> {
  const answer = await fetch(url)
  if (!answer.ok) throw new Error(`savePicture: fail status ${answer.status}`)
  const picture = await answer.blob()
  // A host may send any type, even that of an app. Without a known picture type, the file is saved as a PNG.
  const type = types.find(known => picture.type.startsWith(known)) ?? 'image/png'
  const ending = type.replace(/^image\/|\+.*$/g, '')
  const href = URL.createObjectURL(picture.slice(0, picture.size, type))
  Object.assign(document.createElement('a'), { href, download: `${Date.now()}.${ending}` }).click()
  setTimeout(URL.revokeObjectURL, 60_000, href)
}

/** Saves a picture, and tells the member whether it worked, or how they can save it themselves. */
export async function savePicture(url: string, failed = '保存失败'): Promise<void> {
  if (!canDownload()) return toast('请长按图片或截图保存')
  await download(url).then(
    () => toast('保存成功', { icon: 'success' }),
    () => toast(failed),
  )
}
