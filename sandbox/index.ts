/*
 * Runs the modules in `areas/` before importers can use `startSandbox`.
 */
import './timeZone'
import { readdirSync } from 'node:fs'

const areas = new URL('areas/', import.meta.url)

// Awaited one by one, since resets follow import order.
for (const file of readdirSync(areas).filter(name => !name.endsWith('.test.ts')))
  await import(new URL(file, areas).href)

export { startSandbox } from './server'
