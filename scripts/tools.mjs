import { execFileSync, spawn } from 'node:child_process'
import { accessSync, constants, existsSync, mkdirSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs'
import { delimiter, join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { brotliDecompressSync } from 'node:zlib'

export const root = fileURLToPath(new URL('..', import.meta.url))

// Many containers set it to "production". npm would then leave out the tools, and some tests would fail.
delete process.env.NODE_ENV

/** Installs the packages that the lock file names, unless they are installed already. */
export function ensurePackages() {
  const wanted = readFileSync(join(root, 'package-lock.json'), 'utf8')
  const installed = join(root, 'node_modules/.installed-lock.json')
  if (existsSync(installed) && readFileSync(installed, 'utf8') === wanted) return
  console.log('Installing packages …')
  execFileSync('npm', ['ci', '--no-fund', '--no-audit', '--loglevel=error'], {
    cwd: root,
    stdio: 'inherit',
    shell: process.platform === 'win32',
  })
  writeFileSync(installed, wanted)
}

function run(command, args, env = {}) {
  return new Promise(resolve => {
    const child = spawn(command, args, {
      cwd: root,
      // Gives the command no input: a terminal stops commands in the background that try to read from it.
      stdio: ['ignore', 'inherit', 'inherit'],
      env: { ...process.env, ...env },
    })
    child.on('close', code => resolve(code ?? 1))
  })
}

/** Runs the command of an installed package directly, which is faster than `npx`. */
export const runPackage = (name, args, env) => run(process.execPath, [binary(name), ...args], env)

const binaries = {
  eslint: 'eslint/bin/eslint.js',
  playwright: '@playwright/test/cli.js',
  prettier: 'prettier/bin/prettier.cjs',
  tsx: 'tsx/dist/cli.mjs',
  vite: 'vite/bin/vite.js',
  vitest: 'vitest/vitest.mjs',
  'vue-tsc': 'vue-tsc/bin/vue-tsc.js',
}
const binary = name => join(root, 'node_modules', binaries[name])

function isExecutable(file) {
  try {
    accessSync(file, constants.X_OK)
    return true
  } catch {
    return false
  }
}

/** The first browser that is found is taken. With the headless shell, the tests take little more than half the time. */
const browserNames = [
  'chromium-headless-shell',
  'chromium',
  'chromium-browser',
  'google-chrome-stable',
  'google-chrome',
  'chrome',
  'chrome.exe',
]

function findBrowser() {
  const places = [
    ...(process.env.PATH ?? '').split(delimiter).flatMap(folder => browserNames.map(name => join(folder, name))),
    '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome',
    '/Applications/Chromium.app/Contents/MacOS/Chromium',
  ]
  return process.env.CHROMIUM || places.find(isExecutable)
}

const hasChineseFont = () => {
  try {
    return execFileSync('fc-list', [':lang=zh'], { encoding: 'utf8' }).trim() !== ''
  } catch {
    return false
  }
}

const mayUseApt = existsSync('/usr/bin/apt-get') && process.getuid?.() === 0
/** Ubuntu has `apt-get` too, but no package with the browser. */
const isDebian = () => /^ID=debian$/m.test(readFileSync('/etc/os-release', 'utf8'))

/**
 * Finds the browser for the tests and the bench, if there is one. As root, first installs Chinese fonts if they are
 * missing, and on Debian also the browser.
 */
export function ensureBrowser() {
  const missing = [
    ...(findBrowser() || !mayUseApt || !isDebian() ? [] : [browserNames[0]]),
    ...(mayUseApt && !hasChineseFont() ? ['fontconfig', 'fonts-noto-cjk'] : []),
  ]
  if (missing.length) {
    console.log(`Installing ${missing.join(', ')} …`)
    const env = { ...process.env, DEBIAN_FRONTEND: 'noninteractive' }
    execFileSync('apt-get', ['update', '-qq'], { stdio: 'inherit', env })
    execFileSync('apt-get', ['install', '-y', '-qq', '--no-install-recommends', ...missing], {
      stdio: ['ignore', 'ignore', 'inherit'],
      env,
    })
  }
  return findBrowser()
}

/**
 * Installs the browser that Playwright takes if it is told of no other, unless that one starts already. Gives false if
 * it doesn't start even then, and says why.
 */
export async function ensurePlaywrightsBrowser() {
  const { chromium } = await import('@playwright/test')
  const start = async () => (await chromium.launch()).close()
  try {
    await start().catch(async () => {
      // A bare container also lacks the libraries that the browser needs.
      await runPackage('playwright', ['install', 'chromium-headless-shell', ...(mayUseApt ? ['--with-deps'] : [])])
      await start()
    })
    return true
  } catch (error) {
    console.error(`${error.message}\nThe browser tests need Chromium or Chrome: install one, or name it in CHROMIUM.`)
    return false
  }
}

const oldBrowser = {
  name: '@sparticuz/chromium@92.0.0',
  integrity: 'sha512-xCFop83v5gXKQTDGNfzj84F4f9QZkY9eShTu1pbWYOPB6wJNw9YgoX56zeVeRD7VL9AVwiS9VS9tgShnc5uR2g==',
}

/** Fetches the Chromium of 2021, which one browser test needs: 47 MB. Where it can't run, says so and gives nothing. */
export function ensureOldBrowser() {
  if (process.platform !== 'linux' || process.arch !== 'x64') {
    console.log('Leaves out the test in the Chromium of 2021, which only runs on Linux with x64')
    return undefined
  }
  const folder = join(root, 'build/chromium-92')
  const program = join(folder, 'chromium')
  try {
    if (!existsSync(program)) {
      console.log('Fetching the Chromium of 2021 …')
      mkdirSync(folder, { recursive: true })
      const [{ filename, integrity }] = JSON.parse(
        execFileSync('npm', ['pack', oldBrowser.name, '--json'], { cwd: folder, encoding: 'utf8', stdio: 'pipe' }),
      )
      if (integrity !== oldBrowser.integrity) throw new Error(`${oldBrowser.name} has changed`)
      execFileSync('tar', ['xzf', filename], { cwd: folder })
      const packed = readFileSync(join(folder, 'package/bin/chromium.br'))
      writeFileSync(`${program}.new`, brotliDecompressSync(packed), { mode: 0o755 })
      renameSync(`${program}.new`, program)
      for (const rest of [filename, 'package']) rmSync(join(folder, rest), { recursive: true })
    }
    const flags = ['--headless', '--no-sandbox', '--disable-gpu', '--dump-dom']
    execFileSync(program, [...flags, 'about:blank'], { stdio: 'pipe', timeout: 30_000 })
    return program
  } catch (error) {
    console.log(`Leaves out the test in the Chromium of 2021, which can't run here: ${error.message}`)
    return undefined
  }
}
