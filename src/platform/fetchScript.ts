import { startsAnew } from './appInfo'

let hasFailed = false

/**
 * Waits for a script that a tap needs. If the script can't be fetched, the app may reload itself to get it. So don't
 * use this where the member may have typed something: a reload would lose it.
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
