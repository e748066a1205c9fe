import { uploadFile } from '@/platform/http'
import type { StoragePolicy } from '@/types'

/** A file to send, as the image chooser gives it or as the app has made it. */
export interface FileRecord {
  file: Blob
  name?: string
  /** Comes back with the result, so that the caller knows to which file the result belongs. */
  fileKey?: unknown
}

export const nameOf = ({ file, name }: FileRecord): string =>
  name || (file instanceof File && file.name) || file.type.replace('/', '.')

/** The letters after the last dot of a file's name, or the whole name if it has no dot. */
export const fileSuffix = (name: string): string => name.slice(name.lastIndexOf('.') + 1)

const kinds = [
  ['xlsx', 'xls'],
  ['jpg', 'jpeg', 'png', 'gif', 'bmp', 'psd'],
  ['mp4', 'rmvb', 'flv'],
]

/** The type of a file, as a number for the back ends: 0 for a spreadsheet, 1 for a picture, 2 for a video, else -1. */
export const fileKind = (name: string): number =>
  kinds.findIndex(suffixes => suffixes.includes(fileSuffix(name).toLowerCase()))

/** Uploads a file to an object storage. The back end's `policy` names the storage and permits the upload. */
export function postToStorage(record: FileRecord, policy: StoragePolicy, timeout?: number) {
  const { host = '', accessid = '', policy: permit = '', signature = '', dir = '' } = policy
  return uploadFile({
    url: host,
    file: record.file,
    fileName: nameOf(record),
    formData: { OSSAccessKeyId: accessid, policy: permit, signature, key: dir, success_action_status: '200' },
    timeout,
  })
}
