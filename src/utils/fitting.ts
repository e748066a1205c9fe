import { isRecord } from './values'

/**
 * As much of a value as has the form of the sample. What doesn't fit is left out, also from lists, and what the sample
 * doesn't name passes as it is.
 */
export function fitting<T>(value: unknown, sample: T): T | undefined {
  return fit(value, sample) as T | undefined
}

function fit(value: unknown, sample: unknown): unknown {
  if (typeof sample === 'string') return ['string', 'number'].includes(typeof value) ? String(value) : undefined
  if (Array.isArray(sample)) {
    return Array.isArray(value) ? value.map(item => fit(item, sample[0])).filter(item => item !== undefined) : undefined
  }
  if (!isRecord(value)) return undefined
  const fields = Object.entries(sample as object).map(([name, part]) => [name, fit(value[name], part)])
  return { ...value, ...Object.fromEntries(fields) }
}
