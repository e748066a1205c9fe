import { startsAnew } from './appInfo'

let hasFailed = false

/**
 * Waits for a script that a tap needs, which the next tap fetches again when it gets lost. The app may start anew for that,
 * so this isn't for what opens over a form.
 */
export async function fetchScript<Script>(script: Promise<Script>): Promise<Script> {
  try {
    return await script
  } catch (error) {
    void startsAnew(hasFailed)
    hasFailed = true
    throw error
  }
}
