/*
 * Sends files one after another to a single address of the back end, with their kind and the login
 * token, and collects what the answers say about the stored files.
 */
import { uploadFile } from '@/platform/http'
import { getStorage } from '@/platform/storage'
import { backendOrigin } from '@/settings'
import { useRootStore } from '@/store'
import type { ApiResponse } from '@/types'
import { fileKind, nameOf, type FileRecord } from './file'

interface StoredFile {
  url?: string
}

/** Uploads files to the common storage of the service-area network. Gives only the files that were stored. */
export async function obsUpload(records: FileRecord[]): Promise<StoredFile[]> {
  const stored: StoredFile[] = []
  for (const record of records) {
    const name = nameOf(record)
    // The token is read again for every file. A failed request becomes undefined and the loop goes
    // on, so the result can be shorter than `records` and its positions needn't match.
    const sent = await uploadFile({
      url: `${backendOrigin}/api/kvh5common/obsUpload`,
      file: record.file,
      fileName: name,
      formData: { fileType: String(fileKind(name)), ident: 'ex-patrol' },
      header: { token: getStorage<string>('token') || useRootStore().vuex_token },
    }).catch(() => undefined)
    const file = (sent?.data as ApiResponse<StoredFile> | undefined)?.data
    if (file) stored.push(file)
  }
  return stored
}
