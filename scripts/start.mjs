import { ensurePackages, runPackage } from './tools.mjs'

ensurePackages()
process.exitCode = await runPackage('tsx', ['sandbox/cli.ts', '--app', 'dev', ...process.argv.slice(2)])
