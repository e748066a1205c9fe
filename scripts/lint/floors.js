import { dirname, join, relative, resolve, sep } from 'node:path'

const src = join(import.meta.dirname, '../../src')

/** What is in `src/`, from the top floor down. A file imports from its own folder and from the floors below. */
const floors = [
  ['main', 'App', 'base', 'web'],
  ['views'],
  ['domain'],
  ['components'],
  ['runtime'],
  ['api'],
  ['store'],
  ['platform'],
  ['utils'],
  ['types', 'settings'],
]
const floorOf = ([name]) => floors.findIndex(names => names.includes(name.split('.')[0]))

/** The folder of a screen, for the screen itself and for the files in its `components/`. */
const folderOf = path => path.slice(0, path.includes('components') ? path.indexOf('components') : -1).join('/')
const isScreen = path => !path.includes('components') && path.at(-1).endsWith('.vue')

/** For each area of `domain/`, its files, each with the other areas that it imports. */
const uses = new Map()
const leadsBack = (area, start) => {
  const reached = new Set([area])
  for (const next of reached) for (const used of uses.get(next)?.values() ?? []) used.forEach(one => reached.add(one))
  return reached.has(start)
}

export const floorsRule = {
  meta: {
    type: 'problem',
    schema: [],
    messages: {
      upwards: 'A file imports from its own folder and from the floors below, never upwards.',
      screen: "A screen never imports another screen, nor a file of another's folder; what two share moves to domain/.",
      circle: 'The areas of domain/ use one another without circles; "{{ area }}" leads back to this one.',
    },
  },
  create(context) {
    const { filename } = context
    const pathOf = file => relative(src, file).split(sep)
    const from = pathOf(filename)
    const [floor, area] = from
    const used = new Set()
    if (floor === 'domain') uses.set(area, (uses.get(area) ?? new Map()).set(filename, used))

    function check(to) {
      if (floorOf(to) < floorOf(from)) return { messageId: 'upwards' }
      if (floor === 'views' && to[0] === floor && (isScreen(to) || folderOf(to) !== folderOf(from)))
        return { messageId: 'screen' }
      if (floor === 'domain' && to[0] === floor && to[1] !== area) {
        used.add(to[1])
        if (leadsBack(to[1], area)) return { messageId: 'circle', data: { area: to[1] } }
      }
    }

    return {
      'ImportDeclaration, ExportNamedDeclaration, ExportAllDeclaration, ImportExpression, TSImportType'({ source }) {
        const name = source?.value ?? source?.quasis?.[0].value.cooked
        if (!/^(@\/|\.)/.test(name)) return
        const problem = check(pathOf(name[0] === '@' ? resolve(src, name.slice(2)) : resolve(dirname(filename), name)))
        if (problem) context.report({ node: source, ...problem })
      },
    }
  },
}
