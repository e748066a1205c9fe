import { ref, shallowRef } from 'vue'

/** For a popup about one record. Call `closed` only when it has slid out of view: until then, it shows the record. */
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
