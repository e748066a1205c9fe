/*
 * Answers requests from a folder of built files, keeping in memory what it has read and
 * compressed. Each request becomes a path, whose time of change is looked up on disk; the kept
 * entry serves while that time is the same. Compressed forms hang on the entry, so a changed file
 * loses them along with its old content.
 */
import { access, readFile, stat } from 'node:fs/promises'
import type { IncomingMessage, ServerResponse } from 'node:http'
import { extname } from 'node:path'
import { encodingFor, pack } from './packing'

const types: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json',
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.ico': 'image/x-icon',
  '.wasm': 'application/wasm',
  '.woff2': 'font/woff2',
}
const packed = new Set(['.png', '.jpg', '.woff2'])

interface File {
  changed: number
  plain: Buffer
  br?: Promise<Buffer>
  gzip?: Promise<Buffer>
}

/** Serves a build like a good web server. Each file is compressed only once, and read again when it has changed. */
export async function builtApp(root: URL) {
  await access(root).catch(() => {
    throw new Error('There is no build to serve; "npm run build" makes one.')
  })
  const files = new Map<string, File>()

  async function fileOf(path: string): Promise<File | undefined> {
    const url = new URL(`.${path}`, root)
    // The URL has already resolved any `..`, so a path that leads out of `root` fails this
    // comparison and gets 404, like a missing file.
    const found = url.href.startsWith(root.href) && (await stat(url).catch(() => undefined))
    if (!found || !found.isFile()) return undefined
    const known = files.get(path)
    if (known?.changed === found.mtimeMs) return known
    // The time was taken before this read: if the file changes in between, the next request sees
    // another time and reads again.
    const file = { changed: found.mtimeMs, plain: await readFile(url) }
    files.set(path, file)
    return file
  }

  return async (request: IncomingMessage, response: ServerResponse) => {
    const asked = request.url!.split('?')[0]!
    const path = asked.endsWith('/') ? `${asked}index.html` : asked
    const file = await fileOf(path)
    if (!file) return response.writeHead(404).end()
    const encoding = packed.has(extname(path)) ? undefined : encodingFor(request.headers, 'br', 'gzip')
    // Stores the promise, not its result, so requests that arrive during the compression wait for
    // the same one.
    const body = encoding ? await (file[encoding] ??= pack[encoding](file.plain)) : file.plain
    response.writeHead(200, {
      'content-type': types[extname(path)] ?? 'application/octet-stream',
      'content-length': body.length,
      'cache-control': path.startsWith('/assets/') ? 'public, max-age=31536000, immutable' : 'no-cache',
      vary: 'accept-encoding',
      ...(encoding && { 'content-encoding': encoding }),
    })
    response.end(body)
  }
}
