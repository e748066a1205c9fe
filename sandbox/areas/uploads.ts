/*
 * Takes uploaded files into memory and serves them again under `/storage`. A client either asks
 * for a policy and then posts the file with its signature, or sends the file straight to one of
 * the upload paths; both ways end in `keep`. The two paths for a licence and an identity card
 * return fixed data without reading the file.
 */
import { extname } from 'node:path'
import imageSize from 'buffer-image-size'
import { getUpdateFilePath } from '@/api/appApi'
import { getAliyunOSSApi } from '@/api/lzApi'
import type { MallUpload, Sent } from '@/types'
import { answer, type Content, folder, on, onPath, Refusal, state } from '../kit'
import { newToken } from '../members'
import { mallMember } from './mall'

const storage = state(() => ({ policies: new Set<string>(), files: new Map<string, Content>() }))

export async function keep(key: string, file: unknown): Promise<string> {
  if (!(file instanceof File)) throw new Refusal('请选择要上传的文件')
  storage.files.set(key, {
    type: file.type || 'application/octet-stream',
    body: new Uint8Array(await file.arrayBuffer()),
  })
  return `/storage/${key}`
}

export const nameFor = (place: string, suffix: string) => `${place}/${newToken()}.${suffix}`

/** A permission to upload one file to the storage. */
function policy(origin: string, dir: string) {
  const signature = newToken()
  // The signature is stored together with the full path of the file, so it doesn't work for
  // another path.
  storage.policies.add(`${signature} ${dir}`)
  return { host: `${origin}/storage`, accessid: 'sandbox', policy: 'upload', signature, dir }
}

on(getAliyunOSSApi, ({ origin, data: { folder = 'memberApp', suffix = 'jpg' } }) =>
  answer(policy(origin, nameFor(folder, suffix))),
)

on(getUpdateFilePath, ({ origin, data: { type = 'files', suffix = 'jpg' } }) => ({
  ...policy(origin, nameFor(type, suffix)),
  filestorage: 1,
  fileurl: `${origin}/storage/`,
  overtime: 300,
}))

// The suffix comes from the file's own name without the dot: menu.png gives png, and a name
// without one gives jpg.
onPath('/api/kvh5common/obsUpload', async ({ data: { file } }) => ({
  url: await keep(nameFor('common', extname(file?.name ?? '').slice(1) || 'jpg'), file),
}))

onPath('/api/upload/business_license', () => ({
  json_data: { name: '澄蓝高速服务区餐饮店', regNum: '91650100MA7800000X', person: '林晓路' },
}))

onPath('/api/upload/id_card', () => ({
  json_data: { name: '林晓路', num: '650102199106120000', address: '新疆乌鲁木齐市' },
}))

async function sizeOf(file: File) {
  try {
    const { width, height } = imageSize(Buffer.from(await file.arrayBuffer()))
    return { width, height }
  } catch {
    throw new Refusal('请上传图片', 255)
  }
}

onPath('/v3/oss/front/upload', async (call): Promise<Sent<MallUpload>> => {
  mallMember(call)
  const { source = 'mall', file } = call.data
  const path = nameFor(source, 'jpg')
  // `keep` runs first and refuses anything but a File, so `sizeOf` can rely on getting one.
  return { url: await keep(path, file), path, ...(await sizeOf(file)) }
})

folder('/storage', async (name, { method, data: { key, signature, file } }) => {
  if (method !== 'POST') return storage.files.get(name.slice(1))
  // Deleting tests and uses up the permission in one step, so a second post with the same
  // signature finds nothing.
  if (!storage.policies.delete(`${signature} ${key}`)) return undefined
  await keep(key, file)
  return { type: 'text/plain', body: '' }
})
