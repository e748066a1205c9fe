import { computed, reactive, ref, shallowRef } from 'vue'
import { getKaufhofClass } from '@/api/shopApi'
import type { GoodsClass } from '@/types'
import { latest } from '@/utils/latest'
import { listOf } from '@/utils/values'

interface Options {
  /** The name of the first choice, which stands for all classes. */
  all: string
  /** The id of the class to begin with. */
  first?: string
  isOffered?: (one: GoodsClass) => boolean
}

/** The classes of a shop's goods, of which the member chooses one. */
export function useGoodsClasses({ all, first, isOffered = () => true }: Options) {
  const classes = shallowRef<GoodsClass[]>([{ name: all }])
  const chosenId = ref<GoodsClass['id']>(first)

  const newest = latest()
  let askedFor: string | number | undefined

  /** Loads the classes of a shop. If that fails, the known ones stay. */
  async function find(shopId?: string | number) {
    askedFor = shopId
    try {
      await newest(
        getKaufhofClass({ shopId }),
        ({ data }) => (classes.value = [{ name: all }, ...listOf(data).filter(isOffered)]),
        () => askedFor === shopId && classes.value.length === 1,
      )
    } catch (error) {
      console.error('查询商品分类失败:', error)
    }
  }

  const current = computed(() => classes.value.findIndex(({ id }) => String(id) === String(chosenId.value)))
  return reactive({
    chosenId,
    current,
    names: computed(() => classes.value.map(({ name }) => name)),
    name: computed(() => classes.value[current.value]?.name),
    find,
    choose: (index: number) => (chosenId.value = classes.value[index]?.id),
  })
}
