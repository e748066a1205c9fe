import { ref, shallowRef } from 'vue'

/** A popup about one record, which stays there until the popup has slid away. */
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
