import { multifileUpload } from './multifileUpload'

/** The paths of the pictures that the server already has. If the form is sent again, they aren't uploaded again. */
const stored = new WeakMap<Blob, string>()

/** Uploads the pictures of a form and gives their paths on the server. Rejects unless all have arrived. */
export async function uploadPictures(pictures: { file: Blob }[], source: 'afterSale' | 'evaluate'): Promise<string[]> {
  const missing = pictures.filter(({ file }) => !stored.has(file))
  await Promise.all(
    missing.map(({ file }) =>
      multifileUpload<{ path?: string }>({
        fileArray: [file],
        params: { url: 'v3/oss/front/upload', name: 'file', formData: { source } },
        success: ([answer]) => stored.set(file, answer?.data?.path ?? ''),
      }),
    ),
  )
  const failed = missing.filter(({ file }) => !stored.has(file))
  if (failed.length) throw { msg: `${failed.length}张图片上传失败，请重试` }
  return pictures.map(({ file }) => stored.get(file)!)
}
