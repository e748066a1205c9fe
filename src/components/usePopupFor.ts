import { ref, shallowRef } from 'vue'

/** The state of a popup about one record. Call `closed` only when it has slid away: it shows the record until then. */
export function usePopupFor<T>() {
  const record = shallowRef<T>()
  const show = ref(false)

  function open(found: T) {
    record.value = found
    show.value = true
  }

  function closed() {
    record.value = undefined
  }

  return { record, show, open, closed }
}
