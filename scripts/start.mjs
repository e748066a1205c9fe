import { ensurePackages, runPackage } from './tools.mjs'

ensurePackages()
// Ctrl-C reaches the sandbox, too, which this process outlasts.
process.on('SIGINT', () => {})
process.exitCode = await runPackage('tsx', [
  'watch',
  ...['--clear-screen=false', '--include=sandbox/**', '--exclude=src/**'],
  ...['sandbox/cli.ts', '--app', 'dev', '--logins', 'node_modules/.logins.json', ...process.argv.slice(2)],
])
