// @vitest-environment node
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { build, createLogger, resolveConfig } from 'vite'
import { afterAll, expect, test, vi } from 'vitest'
import { checkSettings } from './scripts/checkSettings.ts'
import app from './vite.config.ts'

/**
 * A folder of its own keeps the project's real `.env` out of the tests. They share this one, and
 * each overwrites the file, so they can't run at the same time.
 */
const envDir = mkdtempSync(join(tmpdir(), 'settings-'))
afterAll(() => rmSync(envDir, { recursive: true }))

const write = text => writeFileSync(join(envDir, '.env'), text)

/** What a build knows of an `.env`. */
async function read(text, mode = 'production') {
  write(text)
  // The settings of the app are passed in directly, so Vite must not look for a config file as
  // well.
  const { env } = await resolveConfig({ ...app, configFile: false, envDir, mode }, 'build')
  return env
}

// The first test takes longer, since it loads all plugins.
test('the settings in .env don’t change the builds for tests', { timeout: 30_000 }, async () => {
  const text = 'VITE_BACKEND_ORIGIN=https://api.example.com'
  expect(await read(text)).toHaveProperty('VITE_BACKEND_ORIGIN')
  expect(await read(text, 'test')).not.toHaveProperty('VITE_BACKEND_ORIGIN')
})

test.each(['VITE_EDITION=kvrm', 'VITE_REAL_PAYMENTS=True'])(
  'a build refuses a setting with a misspelt value: %s',
  async text => {
    // A text given to `toThrow` only has to occur in the message, so the error must quote the
    // setting as it was written. `True` is refused for its capital letter.
    await expect(read(text)).rejects.toThrow(text)
  },
)

test('a build for real payments warns if a phone number is still the sandbox’s, but not of what .env sets', async () => {
  // The hotline is set, though to nothing, and the warning must not name it. The rescue phone is
  // absent, and must be named.
  write('VITE_REAL_PAYMENTS=true\nVITE_HOTLINE=\nVITE_MINI_APP_ID=wx0123')
  const customLogger = createLogger('silent')
  const warn = vi.spyOn(customLogger, 'warn')
  // Any small module will do as input, since only the plugin's warning counts and nothing is
  // written.
  const input = 'src/utils/time.ts'
  const options = { write: false, rolldownOptions: { input } }
  await build({ configFile: false, plugins: [checkSettings()], envDir, customLogger, build: options })
  // Takes the first argument of the first warning, and fails if there was none.
  const [[text]] = warn.mock.calls
  expect(text).toContain('VITE_RESCUE_PHONE=')
  expect(text).not.toMatch(/VITE_(HOTLINE|MINI_APP_ID)=/)
})
