/*
 * Uploads files in two steps: the back end assigns a place, then the file is posted there and its
 * public address is put together from the answer. `upload` awaits one file before it starts the
 * next, so results keep the order of the records, and a failure discards the results so far.
 */
import { getUpdateFilePath } from '@/api/appApi'
import { hideLoading, showLoading, toast } from '@/platform/feedback'
import { useRootStore } from '@/store'
import { timeNow } from '@/utils/dates'
import { num } from '@/utils/values'
import { fileKind, fileSuffix, nameOf, postToStorage, type FileRecord } from './file'

export interface Uploaded {
  fileKey?: unknown
  /** The public address of the file. */
  fileLink: string
  fileName: string
  fileSize: number
  fileType: number
}

export interface UploadOptions {
  folder?: string
}

/** Sends one file to the place that the back end assigns. */
export async function uploadFile(record: FileRecord, { folder = 'unknown' }: UploadOptions = {}): Promise<Uploaded> {
  const fileName = nameOf(record)
  // Without a card id the path has "other" in its place, as in "langqipay/other/card/20240305".
  const card = useRootStore().vuex_vcard.cardid || 'other'
  const answer = await getUpdateFilePath({
    type: `langqipay/${card}/${folder}/${timeNow().format('YYYYMMDD')}`,
    suffix: fileSuffix(fileName),
  })
  // The place may be in `data` or be the answer itself.
  const place = answer.data || answer
  if (![1, 2].includes(num(place.filestorage))) throw { msg: '不支持的存储方式' }

  // Without an `overtime` the limit is 300 * 1000 = 300000.
  const sent = await postToStorage(record, place, num(place.overtime, 300) * 1000).catch(failure => {
    toast('上传接口报错: upload fail')
    throw failure
  })
  // An answer with another status doesn't reject by itself, so it is thrown here to stop `upload`.
  if (sent.statusCode !== 200) {
    toast('上传接口报错: upload')
    throw sent
  }
  return {
    fileKey: record.fileKey,
    fileLink: `${place.fileurl ?? ''}${place.dir ?? ''}`,
    fileName,
    fileSize: record.file.size,
    fileType: fileKind(fileName),
  }
}

/** Sends files one after another. The first failure rejects, and the remaining files aren't sent. */
export async function upload(records: FileRecord[], options?: UploadOptions): Promise<Uploaded[]> {
  // Returns before the loading sign is shown, so an empty list doesn't make it flash.
  if (!records.length) return []
  showLoading('上传中...', true)
  try {
    const uploaded: Uploaded[] = []
    for (const record of records) uploaded.push(await uploadFile(record, options))
    return uploaded
  } finally {
    hideLoading()
  }
}
