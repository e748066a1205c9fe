import { staticBase } from '@/settings'
import { textOf } from './values'

/** The address of a picture whose path may be relative to the app's static pictures. */
export function pictureUrl(path: string | undefined, fallback = 'home/nologo.png'): string {
  const chosen = path || fallback
  return /^(https?:|data:|blob:|\/)/.test(chosen) ? chosen : staticBase + chosen
}

/** The addresses of several pictures, from a text with commas between them. */
export const pictureUrls = (paths?: string): string[] =>
  textOf(paths)
    .split(',')
    .flatMap(path => (path.trim() ? pictureUrl(path.trim()) : []))
