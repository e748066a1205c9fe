import { readFile } from 'node:fs/promises'
import { extname } from 'node:path'
import { folder } from '../kit'

const types: Record<string, string> = { '.html': 'text/html; charset=utf-8', '.css': 'text/css; charset=utf-8' }

folder('/download/', async name => {
  const type = /^[\w-]+\.\w+$/.test(name) && types[extname(name)]
  const body = type && (await readFile(new URL(`../documents/${name}`, import.meta.url)).catch(() => undefined))
  return body ? { type: type as string, body } : undefined
})
