import { existsSync } from 'node:fs'
import { fileURLToPath } from 'node:url'

/** The sandbox follows the settings of the build. */
const file = fileURLToPath(new URL('../.env', import.meta.url))
if (existsSync(file)) process.loadEnvFile(file)
