/**
 * Gives a function that fetches a script once for all its callers. They go on in the order of their calls, which
 * `import` doesn't promise while the script is being fetched.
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
