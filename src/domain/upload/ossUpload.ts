import { getAliyunOSSApi } from '@/api/lzApi'
import { fileSuffix, nameOf, postToStorage, type FileRecord } from './file'
import type { UploadOptions } from './upload'

/**
 * Sends files to the storage of the service-area network and gives back those that arrived, each with its address.
 * Rejects if the back end doesn't assign a place to each file.
 */
export async function chooseOssUploadFile<T extends FileRecord>(
  records: T[],
  { folder = 'memberApp' }: UploadOptions = {},
): Promise<(T & { ossUrl: string })[]> {
  const arrived: (T & { ossUrl: string })[] = []
  for (const record of records) {
    const policy = await getAliyunOSSApi({ folder, suffix: fileSuffix(nameOf(record)).toLowerCase() })
    try {
      const sent = await postToStorage(record, policy)
      if (sent.statusCode !== 200) throw sent
      arrived.push({ ...record, ossUrl: `${policy.host}/${policy.dir}` })
    } catch (error) {
      console.error('上传失败', error)
    }
  }
  return arrived
}
