import { ref, useTemplateRef } from 'vue'
import { records } from '@/api/answers'
import { getKaufhofPage } from '@/api/shopApi'
import { usePagedList } from '@/components/pagedList'
import type { useGoodsClasses } from './useGoodsClasses'

/**
 * The goods of the chosen class and of the name that the member looks for. Another choice leads back to the page's
 * `root`. `request`: what else narrows them.
 */
export function useGoodsSearch(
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

  const root = useTemplateRef<HTMLElement>('root')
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
