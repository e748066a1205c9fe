import { isRecord } from './values'

/**
 * Checks a value from outside, such as a stored record, against a sample of the expected shape. Leaves out fields and
 * list items of another shape, so that the app can rely on the rest. Fields that the sample doesn't name stay.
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
