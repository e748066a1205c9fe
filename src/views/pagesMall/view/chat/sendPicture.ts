/*
 * Lets the member pick a picture, checks its size, shrinks it and hands it to `say` with the
 * chosen file's own `url` to show. The upload goes along as a function, so it starts only when
 * `say` calls it, and its result carries the address that the mall gave.
 */
import { uploadMallFile } from '@/api/mallClient'
import { mallRecord } from '@/components/pagedList'
import type { ChatContent } from '@/domain/chat/content'
import { succeeds, toast } from '@/platform/feedback'
import { chooseImages, shrinkImage, type ImageChoice } from '@/platform/files'
import { mallConfig } from '@/settings'
import type { MallUpload } from '@/types'
import { numeric } from '@/utils/values'

type Picture = Extract<ChatContent, { kind: 'picture' }>

/**
 * In bytes, while the setting counts megabytes: 5 would give 5,242,880.
 */
const LIMIT = mallConfig.uploadMaxSize * 1024 * 1024

async function upload(file: Blob, fileName: string): Promise<Picture> {
  const sent = await uploadMallFile<MallUpload>({
    url: 'v3/oss/front/upload',
    file,
    fileName,
    formData: { source: 'goods' },
  })
  const { url: pic, width, height } = mallRecord(sent) ?? {}
  return { kind: 'picture', msg: { pic, width, height } }
}

/** Lets the member choose a picture and says it. It shows while it is still being sent. */
export async function sendPicture(
  source: ImageChoice['source'],
  say: (content: Picture, prepare: () => Promise<Picture>) => Promise<void>,
): Promise<void> {
  const [chosen] = await chooseImages({ source })
  if (!chosen) return
  // The original's size counts here, since the picture isn't shrunk yet.
  if (chosen.size > LIMIT) return toast(`图片超过${mallConfig.uploadMaxSize}M`)
  const { file, width = 0, height = 0 } = await shrinkImage(chosen.file)
  const shown = { pic: chosen.url, width: numeric(width), height: numeric(height) }
  await succeeds(() => say({ kind: 'picture', msg: shown }, () => upload(file, chosen.name)))
}
