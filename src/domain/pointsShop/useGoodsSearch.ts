import { ref, type Ref } from 'vue'
import { records } from '@/api/answers'
import { getKaufhofPage } from '@/api/shopApi'
import { usePagedList } from '@/components/pagedList'
import type { useGoodsClasses } from './useGoodsClasses'

/**
 * The goods of the chosen class whose names fit the member's search. Another class or search scrolls back to the top of
 * `root`. `request` gives further filters.
 */
export function useGoodsSearch(
  root: Readonly<Ref<HTMLElement | null>>,
  classes: ReturnType<typeof useGoodsClasses>,
  request: () => object,
  active?: () => boolean,
) {
  const text = ref('')
  let name = ''
  const goods = usePagedList(
    async page => records(await getKaufhofPage({ classId: classes.chosenId, name, ...request(), ...page })),
    { active },
  )

  function reload() {
    root.value?.scrollIntoView()
    void goods.reload()
  }

  function search(wanted: string) {
    name = wanted.trim()
    reload()
  }

  function choose(index: number) {
    classes.choose(index)
    reload()
  }

  return { text, goods, reload, search, choose }
}
