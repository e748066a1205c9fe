import { mallRecord } from '@/api/answers'
import { uploadMallFile } from '@/api/mallClient'
import type { ChatContent } from '@/domain/chat/content'
import { toast } from '@/platform/feedback'
import { chooseImages, dataUrl, shrinkImage, type ImageChoice } from '@/platform/files'
import { mallConfig } from '@/settings'
import type { MallUpload } from '@/types'
import { numeric } from '@/utils/values'

export type Picture = Extract<ChatContent, { kind: 'picture' }>

const LIMIT = mallConfig.uploadMaxSize * 1024 * 1024

/** Lets the member choose a picture and says it; its address holds all its data until it is uploaded. */
export async function sendPicture(
  source: ImageChoice['source'],
  say: (content: Picture, source: { fileName: string }) => void,
): Promise<void> {
  const [chosen] = await chooseImages({ source })
  if (!chosen) return
  if (chosen.size > LIMIT) return toast(`图片超过${mallConfig.uploadMaxSize}M`)
  const { file, width = 0, height = 0 } = await shrinkImage(chosen.file)
  const msg = { pic: await dataUrl(file), width: numeric(width), height: numeric(height) }
  say({ kind: 'picture', msg }, { fileName: chosen.name })
}

/** The pictures that this phone has uploaded. It shows them without fetching them again. */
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
