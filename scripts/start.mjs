import { ensurePackages, root, runPackage } from './tools.mjs'

ensurePackages()
// Ctrl-C reaches the sandbox, too, which this process outlasts.
process.on('SIGINT', () => {})
// The sandbox follows the settings of the app.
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
