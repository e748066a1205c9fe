import { ref, shallowRef } from 'vue'

/**
 * The state of a popup that shows one record. Call `closed` only after the popup has slid out of view: until then, it
 * still shows the record.
 */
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
