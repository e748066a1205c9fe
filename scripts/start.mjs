import { ensurePackages, root, runPackage } from './tools.mjs'

ensurePackages()
// Ctrl-C also ends the sandbox. This process doesn't end at once, but waits for the sandbox.
process.on('SIGINT', () => {})
// The sandbox gets the app's settings from `.env`, too.
const { loadEnv } = await import('vite')
process.exitCode = await runPackage(
  'tsx',
  [
    'watch',
    ...['--clear-screen=false', '--include=sandbox/**', '--exclude=src/**'],
    ...['sandbox/cli.ts', '--app', 'dev', '--logins', 'node_modules/.logins.json', ...process.argv.slice(2)],
  ],
  loadEnv('development', root),
)
