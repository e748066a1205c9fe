/*
 * Serves the HTML and CSS files of the `documents` folder under `/download/`, and the complaints
 * page for whatever is asked under `/h5/`.
 */
import { readFile } from 'node:fs/promises'
import { extname } from 'node:path'
import { appPage, link } from '../control'
import { folder } from '../kit'

const types: Record<string, string> = { '.html': 'text/html; charset=utf-8', '.css': 'text/css; charset=utf-8' }

/**
 * The name may hold only word characters, hyphens and one dot, so `a/b.html` gives undefined, as
 * do other extensions and files that cannot be read.
 */
async function document(name: string) {
  const type = /^[\w-]+\.\w+$/.test(name) && types[extname(name)]
  const body = type && (await readFile(new URL(`../documents/${name}`, import.meta.url)).catch(() => undefined))
  return body ? { type: type as string, body } : undefined
}

folder('/download/', document)
folder('/h5/', () => document('complaints.html'))

link('Documents', 'The terms of paid membership', appPage('pagesExtras/login/paidMember'))
link('Documents', 'About the operator', appPage('pagesLz/setting/about'))
link('Documents', 'The user agreement', appPage('pagesLz/setting/currentText'))
link('Documents', 'The privacy policy', appPage('pagesLz/setting/privacyText'))
link('Documents', 'The rules of the points', appPage('pagesLz/integral/rules'))
