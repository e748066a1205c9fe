import { mallRecord } from '@/api/answers'
import { uploadMallFile } from '@/api/mallClient'
import type { ChatContent } from '@/domain/chat/content'
import { chooseImages, dataUrl, type ImageChoice } from '@/platform/files'
import { mallConfig } from '@/settings'
import type { MallUpload } from '@/types'
import { numeric } from '@/utils/values'

export type Picture = Extract<ChatContent, { kind: 'picture' }>

/** Lets the member choose a picture and hands it to `say`. Until it is uploaded, `pic` is a data URL. */
export async function sendPicture(
  source: ImageChoice['source'],
  say: (content: Picture, source: { fileName: string }) => void,
): Promise<void> {
  const { uploadMaxSize } = mallConfig
  const [chosen] = await chooseImages({ source, megabytes: uploadMaxSize, tooLarge: `图片超过${uploadMaxSize}M` })
  if (!chosen) return
  const { file, name, width, height } = chosen
  const msg = { pic: await dataUrl(file), width: numeric(width), height: numeric(height) }
  say({ kind: 'picture', msg }, { fileName: name })
}

/** The data URLs of uploaded pictures, by their new address. The app shows them without downloading them again. */
const own = new Map<string, string>()

export const shownPicture = (url = ''): string => own.get(url) ?? url

export async function uploadPicture({ msg: { pic = '' } }: Picture, fileName: string): Promise<Picture> {
  const file = await (await fetch(pic)).blob()
  const sent = await uploadMallFile<MallUpload>({
    url: 'v3/oss/front/upload',
    file,
    fileName,
    formData: { source: 'goods' },
  })
  const { url, width, height } = mallRecord(sent) ?? {}
  if (!url) throw {}
  own.set(url, pic)
  return { kind: 'picture', msg: { pic: url, width, height } }
}
