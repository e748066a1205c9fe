/**
 * Fetches a script once for all who need it. They go on in the order in which they have asked, which `import` doesn't
 * promise them as long as the script is on its way.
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
