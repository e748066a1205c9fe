import { extname } from 'node:path'
import { answer, app, type Content, folder, lz, mall, plain, Refusal, state } from '../kit'
import { newToken } from '../members'
import { mallMember } from './mall'

const storage = state(() => ({ policies: new Set<string>(), files: new Map<string, Content>() }))

async function keep(key: string, file: unknown): Promise<string> {
  if (!(file instanceof File)) throw new Refusal('请选择要上传的文件')
  storage.files.set(key, {
    type: file.type || 'application/octet-stream',
    body: new Uint8Array(await file.arrayBuffer()),
  })
  return `/storage/${key}`
}

const nameFor = (place: string, suffix: string) => `${place}/${newToken()}.${suffix}`

/** What allows one post of a file to the storage. */
function policy(origin: string, dir: string) {
  const signature = newToken()
  storage.policies.add(`${signature} ${dir}`)
  return { host: `${origin}/storage`, accessid: 'sandbox', policy: 'upload', signature, dir }
}

lz({
  '/do/common/getAliyunOSS': ({ origin, data: { folder = 'memberApp', suffix = 'jpg' } }) =>
    answer(policy(origin, nameFor(folder, suffix))),
})

app({
  '/common/getUpdateFilePath': ({ origin, data: { type = 'files', suffix = 'jpg' } }) => ({
    ...policy(origin, nameFor(type, suffix)),
    filestorage: 1,
    fileurl: `${origin}/storage/`,
    overtime: 300,
  }),
})

const recognised = (fields: object) => () => ({ success: true, code: 200, data: { json_data: fields } })

plain({
  async '/api/kvh5common/obsUpload'({ data: { file } }) {
    const url = await keep(nameFor('common', extname(file?.name ?? '').slice(1) || 'jpg'), file)
    return { success: true, code: 200, data: { url } }
  },

  '/api/upload/business_license': recognised({
    name: '澄蓝高速服务区餐饮店',
    regNum: '91650100MA7800000X',
    person: '林晓路',
  }),
  '/api/upload/id_card': recognised({ name: '林晓路', num: '650102199106120000', address: '新疆乌鲁木齐市' }),
})

mall({
  async 'v3/oss/front/upload'(call) {
    mallMember(call)
    const path = nameFor(call.data.source ?? 'mall', 'jpg')
    return { url: await keep(path, call.data.file), path }
  },
})

folder('/storage', async (name, { method, data: { key, signature, file } }) => {
  if (method !== 'POST') return storage.files.get(name.slice(1))
  if (!storage.policies.delete(`${signature} ${key}`)) return undefined
  await keep(key, file)
  return { type: 'text/plain', body: '' }
})
