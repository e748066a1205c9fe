/*
 * Runs the log and its clean-up against a file system of nested maps, in which a map is a folder
 * and a string is a file's text. Each test starts with an empty `root` behind a fake `navigator`,
 * at 09:00 in China on 17 June 2025. `log4js` doesn't let its callers wait for the writing, so a
 * test must await `settle` before it reads an entry.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { log4js } from './log4js'
import { clearLogs } from './schedule'

type Folder = Map<string, Folder | string>

let root: Folder

const missing = () => {
  throw new DOMException('missing', 'NotFoundError')
}

/** Fakes the browser's private file system: a writer changes a copy, which replaces the file when the writer closes. */
const folderHandle = (folder: Folder): object => ({
  getDirectoryHandle: async (name: string, { create = false } = {}) => {
    if (!folder.has(name)) folder.set(name, create ? new Map() : missing())
    return folderHandle(folder.get(name) as Folder)
  },
  getFileHandle: async (name: string) => ({
    getFile: async () => new Blob([(folder.get(name) as string) ?? '']),
    createWritable: async () => {
      let copy = (folder.get(name) as string) ?? ''
      return {
        // Cuts off whatever follows `position`. `slice` counts characters, but a size in bytes
        // appends too: 发起支付 has 4 characters and 12 bytes, and `slice(0, 12)` keeps all 4.
        write: async ({ position, data }: { position: number; data: string }) =>
          void (copy = copy.slice(0, position) + data),
        close: async () => void folder.set(name, copy),
      }
    },
  }),
  removeEntry: async (name: string) => void folder.delete(name),
  keys: async function* () {
    yield* folder.keys()
  },
})

beforeEach(() => {
  vi.useFakeTimers()
  vi.setSystemTime('2025-06-17T09:00:00+08:00')
  root = new Map()
  let turn: Promise<unknown> = Promise.resolve()
  // Work under a lock starts when the work before it has ended, even if that failed. Two writers
  // open at once would both copy the old text, and the first to close would lose its entry.
  vi.stubGlobal('navigator', {
    storage: { getDirectory: async () => folderHandle(root) },
    locks: { request: (_: string, work: () => Promise<unknown>) => (turn = turn.then(work, work)) },
  })
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

const logs = () => root.get('logs') as Folder
const settle = () => vi.advanceTimersByTimeAsync(100)

it('the log on the phone keeps entries in order, even if they come at the same time', async () => {
  log4js.info('发起支付')
  log4js.info({ code: 0 }, { installed: true })
  log4js.error('boom', 'app error')
  await settle()
  // 09:00 in China is 01:00 UTC. The log uses the phone's own time zone, so 07:00 is right where
  // the tests run six hours ahead of UTC.
  expect(logs().get('20250617')).toEqual(
    new Map([
      [
        'info.log',
        '[2025-06-17 07:00:00] [info] [] 发起支付 \n[2025-06-17 07:00:00] [info] [{"installed":true}] {"code":0} \n',
      ],
      ['err.log', '[2025-06-17 07:00:00] [err] [app error] boom \n'],
    ]),
  )
})

it.each([
  { token: 's3cret', data: { member_access_token: 's3cret' } },
  { password: 's3 cret"s3cret' },
  { body: JSON.stringify({ appToken: 's3cret' }) },
  'GET /#/pages?appToken=s3cret&id=1',
  'authorization: Bearer s3cret',
  new Error('token=s3cret'),
])('the log on the phone holds no token and no password: %o', async data => {
  log4js.error(data)
  await settle()
  const text = (logs().get('20250617') as Folder).get('err.log')
  expect(text).toContain('***')
  // Looks for `cret` alone, since a pattern that stops at the space in the second password would
  // leave that part behind.
  expect(text).not.toContain('cret')
})

it('the log on the phone is deleted after seven days', async () => {
  const kept = ['20250611', '20250617', 'notes 2']
  root.set('logs', new Map(['20240101', '20250610', ...kept].map(name => [name, new Map()])))
  await clearLogs()
  await settle()
  expect([...logs().keys()]).toEqual(kept)
})

it('the log of a day is kept until 08:00 in China, seven days later', async () => {
  // One minute before the limit. At 09:00, in the test above, the same folder goes.
  vi.setSystemTime('2025-06-17T07:59:00+08:00')
  root.set('logs', new Map([['20250610', new Map()]]))
  await clearLogs()
  expect(logs().has('20250610')).toBe(true)
})
