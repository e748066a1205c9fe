import { shallowRef, watch } from 'vue'
import { findServiceArea } from './listing'

/** The phone numbers of a service area; empty until they have loaded. */
export function useAreaPhones(code: () => string | undefined) {
  const phones = shallowRef<string[]>([])
  watch(code, async found => {
    if (found) phones.value = (await findServiceArea(found).catch(console.error))?.phones ?? []
  })
  return phones
}
