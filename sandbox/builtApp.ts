import { readdir, readFile, stat } from 'node:fs/promises'
import type { IncomingMessage, ServerResponse } from 'node:http'
import { extname } from 'node:path'
import { promisify } from 'node:util'
import { brotliCompress, constants, gzip } from 'node:zlib'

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
  plain: Buffer
  gzip?: Buffer
  br?: Buffer
}

async function load(url: URL): Promise<File> {
  const plain = await readFile(url)
  if (packed.has(extname(url.pathname))) return { plain }
  const [zipped, br] = await Promise.all([
    promisify(gzip)(plain, { level: 9 }),
    promisify(brotliCompress)(plain, { params: { [constants.BROTLI_PARAM_QUALITY]: 9 } }),
  ])
  return { plain, gzip: zipped, br }
}

/** Serves a build as a good web server does, compressed beforehand; a new build is noticed. */
export async function builtApp(root: URL) {
  const files = new Map<string, { changed: number; file: Promise<File> }>()

  async function fileOf(path: string): Promise<File | undefined> {
    const url = new URL(`.${path}`, root)
    const found = url.href.startsWith(root.href) && (await stat(url).catch(() => undefined))
    if (!found || !found.isFile()) return undefined
    const known = files.get(path)
    if (known?.changed === found.mtimeMs) return known.file
    const file = load(url)
    files.set(path, { changed: found.mtimeMs, file })
    return file
  }

  const built = await readdir(root, { recursive: true }).catch(() => {
    throw new Error('There is no build to serve; "npm run build" makes one.')
  })
  await Promise.all(built.map(name => fileOf(`/${name}`)))

  return async (request: IncomingMessage, response: ServerResponse) => {
    const asked = request.url!.split('?')[0]!
    const path = asked.endsWith('/') ? `${asked}index.html` : asked
    const file = await fileOf(path)
    if (!file) return response.writeHead(404).end()
    const accepted = String(request.headers['accept-encoding'])
    const encoding = (['br', 'gzip'] as const).find(name => file[name] && accepted.includes(name))
    const body = encoding ? file[encoding]! : file.plain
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
