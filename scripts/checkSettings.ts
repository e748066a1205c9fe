import type { Plugin } from 'vite'
import { editions, played } from '../src/settings.ts'

const choices: Record<string, string[]> = {
  VITE_EDITION: Object.keys(editions),
  VITE_REAL_PAYMENTS: ['true', 'false'],
}

/** Refuses values that the app doesn't know, and names what real payments shouldn't meet. Tests know no `.env`. */
export const checkSettings = (): Plugin => ({
  name: 'check-settings',
  config: (_, { mode }) => (mode === 'test' ? { envDir: false } : undefined),
  configResolved({ env }) {
    for (const [name, values] of Object.entries(choices)) {
      const value = env[name]
      if (value && !values.includes(value)) throw new Error(`${name}=${value} must be one of ${values.join(', ')}`)
    }
  },
  // At the end, where it stands below the long list of files.
  closeBundle() {
    const { command, mode, env, logger } = this.environment.config
    if (command !== 'build' || mode === 'test' || env.VITE_REAL_PAYMENTS !== 'true') return
    const left = Object.entries(played).filter(([name, value]) => (env[`VITE_${name}`] ?? value) === value)
    const lines = left.map(([name, value]) => `\n  VITE_${name}=${value}`)
    if (left.length) logger.warn(`Payments are real, but these are still the sandbox's:${lines.join('')}`)
  },
})
