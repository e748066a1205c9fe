import type { Plugin } from 'vite'
import { editions, played } from '../src/settings.ts'

const choices: Record<string, string[]> = {
  VITE_EDITION: Object.keys(editions),
  VITE_REAL_PAYMENTS: ['true', 'false'],
}

/**
 * Stops the build if a setting has a value that the app doesn't know. If payments are real, also warns of phone numbers
 * and mini programs that are still the sandbox's. Builds for tests ignore `.env`.
 */
export const checkSettings = (): Plugin => ({
  name: 'check-settings',
  config: (_, { mode }) => (mode === 'test' ? { envDir: false } : undefined),
  configResolved({ env }) {
    for (const [name, values] of Object.entries(choices)) {
      const value = env[name]
      if (value && !values.includes(value)) throw new Error(`${name}=${value} must be one of ${values.join(', ')}`)
    }
  },
  // Warns at the end of the build. Earlier, the long list of files would push the warning out of sight.
  closeBundle() {
    const { command, mode, env, logger } = this.environment.config
    if (command !== 'build' || mode === 'test' || env.VITE_REAL_PAYMENTS !== 'true') return
    const left = Object.entries(played).filter(([name, value]) => (env[`VITE_${name}`] ?? value) === value)
    const lines = left.map(([name, value]) => `\n  VITE_${name}=${value}`)
    if (left.length) logger.warn(`Payments are real, but these are still the sandbox's:${lines.join('')}`)
  },
})
