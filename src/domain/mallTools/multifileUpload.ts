import { uploadMallFile } from '@/api/mallClient'
import type { MallResponse } from '@/types'

interface MultifileUpload<T> {
  fileArray: Blob[]
  params: Omit<Parameters<typeof uploadMallFile>[0], 'file'>
  /** Takes the answers of the files that arrived, in their order. */
  success?: (answers: MallResponse<T>[]) => void
  /** Ends the uploads, also the good ones: its status is 200 when every file arrived. */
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
