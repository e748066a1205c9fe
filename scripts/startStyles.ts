import postcss, { type Rule } from 'postcss'
import type { Plugin } from 'vite'

/** The modules that draw what members see until they open another screen. */
const atStart = /\/src\/(main\.ts|views\/pages\/home\/index\.vue|platform\/dialogs\.ts)$/

const unescape = (name: string) =>
  name.replace(/\\([\da-f]{1,6}) ?|\\(.)/gi, (_, code: string, char: string) =>
    code ? String.fromCodePoint(parseInt(code, 16)) : char,
  )

const classesOf = (selector: string) =>
  [...selector.matchAll(/\.((?:\\[\da-f]{1,6} ?|\\.|[\w-])+)/gi)].map(([, name]) => unescape(name!))

/** Leaves out the CSS rules whose classes aren't among `words`, the words in the code. */
function rulesFor(words: Set<string>, css: string): string {
  const root = postcss.parse(css)
  const isUsed = ({ selector }: Rule) => {
    const classes = classesOf(selector)
    return !classes.length || classes.some(name => words.has(name))
  }
  root.walkRules(rule => {
    if (rule.parent?.type === 'atrule' && 'name' in rule.parent && /keyframes$/.test(String(rule.parent.name))) return
    if (!isUsed(rule)) rule.remove()
  })
  root.walkAtRules(rule => {
    if (rule.nodes?.length === 0) rule.remove()
  })
  return root.toString()
}

/**
 * Makes the start load fewer styles. The page's style sheet holds the classes of all screens. This plugin shortens the
 * sheet to what the start and the home tab need, and writes the whole one to a second file, which the page names in
 * `data-all`. The app loads that file before it shows another screen.
 */
export const startStyles = (): Plugin => ({
  name: 'start-styles',
  apply: 'build',
  generateBundle: {
    order: 'post',
    handler(_, bundle) {
      const files = Object.values(bundle)
      const page = bundle['index.html']
      if (page?.type !== 'asset') return
      const sheet = files.find(file => /index-[^/]*\.css$/.test(file.fileName))
      if (sheet?.type !== 'asset') return this.error('The page has no style sheet')

      const code = files.flatMap(file =>
        file.type === 'chunk' && file.moduleIds.some(id => atStart.test(id)) ? file.code : [],
      )
      const words = new Set(code.join('\n').match(/[^\s"'`\\]+/g))
      const all = this.getFileName(this.emitFile({ type: 'asset', name: 'all.css', source: sheet.source }))
      // The short sheet keeps the file name of the whole one. By this name, the scripts see that the page has its styles.
      // Under another name, they would load the whole sheet a second time.
      sheet.source = rulesFor(words, String(sheet.source))
      page.source = String(page.source).replace(
        new RegExp(`href="([^"]*)${sheet.fileName}"`),
        (href, base: string) => `${href} data-all="${base}${all}"`,
      )
    },
  },
})
