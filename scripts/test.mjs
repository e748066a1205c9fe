/*
 * Runs the project's checks in three groups, one after another, and prints how many tests passed,
 * failed or were flaky. Arguments that name a step choose what runs, and the remaining ones go to
 * Playwright. The unit and browser tests write JSON reports into a temporary folder, from which
 * the totals are read afterwards. A failing step sets the exit code and keeps the later groups
 * from starting.
 */
import { mkdtempSync, readFileSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { ensureBrowser, ensureOldBrowser, ensurePackages, ensurePlaywrightsBrowser, runPackage } from './tools.mjs'

const reports = mkdtempSync(join(tmpdir(), 'companion-'))
const report = name => join(reports, `${name}.json`)

/** Builds the app for tests: without `.env`, and not into `dist/`, which may hold a release for the server. */
const build = (folder, options = [], env) =>
  runPackage('vite', ['build', '--mode', 'test', '--logLevel', 'warn', '--outDir', folder, ...options], env)

const steps = {
  lint: async () => {
    // Both start before either is awaited, so they run side by side. The step gives ESLint's exit
    // code if it isn't 0, and otherwise Prettier's.
    const eslint = runPackage('eslint', ['.', '--max-warnings', '0', '--concurrency', '4'])
    const prettier = runPackage('prettier', ['--check', '--log-level', 'warn', '.'])
    return (await eslint) || prettier
  },
  types: () => runPackage('vue-tsc', ['--noEmit', '-p', 'tsconfig.json']),
  unit: () => runPackage('vitest', ['run', '--reporter=default', '--reporter=json', `--outputFile=${report('unit')}`]),
  build: async () =>
    (await build('build/tests')) ||
    (await build('build/tests', ['--config', 'src/web/vite.config.ts'])) ||
    build('build/payments', [], { VITE_REAL_PAYMENTS: 'true' }),
  async browser() {
    const browser = ensureBrowser()
    if (!browser && !(await ensurePlaywrightsBrowser())) return 1
    return runPackage('playwright', ['test', '--reporter=list,json', ...options], {
      BUILD: 'build/tests',
      CHROMIUM: browser,
      OLD_CHROMIUM: ensureOldBrowser(),
      PLAYWRIGHT_JSON_OUTPUT_NAME: report('browser'),
    })
  },
}

/** The steps of a group run at the same time. */
const groups = [['lint', 'types', 'build'], ['unit'], ['browser']]

/**
 * Suites can contain suites, so this calls itself to bring the specs of all depths into one flat
 * list.
 */
const browserTests = ({ specs = [], suites = [] }) => [...specs, ...suites.flatMap(browserTests)]

const counts = {
  unit: ({ numPassedTests, numFailedTests }) => [numPassedTests, numFailedTests, []],
  // A flaky test counts as passed, and its title also goes into the warning at the end.
  browser: ({ stats, suites }) => [
    stats.expected + stats.flaky,
    stats.unexpected,
    browserTests({ suites }).filter(({ tests }) => tests.some(({ status }) => status === 'flaky')),
  ],
}

const chosen = process.argv.slice(2).filter(name => name in steps)
const options = process.argv.slice(2).filter(name => !(name in steps))

ensurePackages()
let [passed, failed] = [0, 0]
const flaky = []
for (const group of groups) {
  const names = group.filter(name => !chosen.length || chosen.includes(name))
  if (!names.length) continue
  console.log(`\n── ${names.join(', ')}`)
  const code = (await Promise.all(names.map(name => steps[name]()))).find(Boolean)
  if (code) process.exitCode = code
  for (const name of names.filter(name => name in counts)) {
    try {
      const [good, bad, unsteady] = counts[name](JSON.parse(readFileSync(report(name), 'utf8')))
      passed += good
      failed += bad
      flaky.push(...unsteady.map(({ title }) => title))
    } catch {
      // A report that is missing or can't be read makes the run fail, but a code that is already
      // set stays.
      process.exitCode ||= 1
    }
  }
  // Stands after the reports are read, so that the failed tests of this group still count.
  if (code) break
}
rmSync(reports, { recursive: true, force: true })
const warning = flaky.length ? `, flaky: ${flaky.join(' · ')}` : ''
console.log(`\n${passed} passed, ${failed} failed${warning}`)
