/**
 * Gives a function that fetches a script once for all its callers. When the script has come, the callers go on in the
 * order in which they have called. `import` alone doesn't promise that.
 */
export function inTurn<Script>(load: () => Promise<Script>): () => Promise<Script> {
  let script: Promise<Script> | undefined
  const fetch = () =>
    load().catch(error => {
      script = undefined
      throw error
    })
  return () => (script ??= fetch())
}
