import { uploadMallFile } from '@/api/mallClient'
import type { MallResponse } from '@/types'

interface MultifileUpload<T> {
  fileArray: Blob[]
  params: Omit<Parameters<typeof uploadMallFile>[0], 'file'>
  /** Called with the answers for the files that have arrived, in the order of the files. */
  success?: (answers: MallResponse<T>[]) => void
  /** Called at the end in any case, despite its name. `status` is 200 when every file has arrived, otherwise 500. */
  fail?: (outcome: { status: number; msg: string }) => void
}

export async function multifileUpload<T>({ fileArray, params, success, fail }: MultifileUpload<T>): Promise<void> {
  const uploads = await Promise.allSettled(fileArray.map(file => uploadMallFile<T>({ ...params, file })))
  const answers = uploads.flatMap(upload =>
    upload.status === 'fulfilled' && upload.value.state === 200 ? [upload.value] : [],
  )
  const failed = fileArray.length - answers.length
  if (answers.length) success?.(answers)
  fail?.(failed ? { status: 500, msg: `${failed}个文件上传失败` } : { status: 200, msg: 'no errors' })
}
