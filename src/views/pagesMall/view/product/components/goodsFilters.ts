import { computed, reactive, ref, shallowRef } from 'vue'
import { mallRecord } from '@/api/answers'
import { getGoodsFilters } from '@/api/mallApi'
import { toast } from '@/platform/feedback'
import { onLoad, type Query, useBusy } from '@/runtime'
import type { MallFilters } from '@/types'
import { failureText } from '@/utils/failures'
import { latest } from '@/utils/latest'
import { joinedIds } from '@/utils/lists'
import { listOf, num } from '@/utils/values'

/** A filter that the member can choose: a category, a brand, or a value of an attribute such as the colour. */
export interface Choice {
  id: string
  name: string
}

const choice = (id: unknown, name = ''): Choice => ({ id: String(id), name })

/** The filters to choose from. They depend on the chosen category. */
interface Lists {
  categories: Choice[]
  brands: Choice[]
  attributes: { name: string; values: Choice[] }[]
}

interface GoodsFilters {
  lowPrice: string
  highPrice: string
  category?: Choice
  brands: Choice[]
  /** The chosen values of each attribute, in the order of `lists.attributes`. */
  values: Choice[][]
  lists: Lists
}

const MOST = 5

/** Reads the filters to choose from. If the answer leaves out one of the lists, the former one stays. */
function readLists(former: Lists, { categoryList, brandList, attributeList }: MallFilters = {}): Lists {
  return {
    categories: categoryList
      ? listOf(categoryList).map(item => choice(item.categoryId, item.categoryName))
      : former.categories,
    brands: brandList ? listOf(brandList).map(item => choice(item.brandId, item.brandName)) : former.brands,
    attributes: attributeList
      ? listOf(attributeList).map(({ attributeName = '', attributeValueList }) => ({
          name: attributeName,
          values: listOf(attributeValueList).map(item => choice(item.valueId, item.attributeValue)),
        }))
      : former.attributes,
  }
}

/** Chooses a filter, or clears it if it was chosen already. A sixth is refused, with `refusal` in a toast. */
function toggled(chosen: Choice[], one: Choice, refusal: string): Choice[] {
  const others = chosen.filter(({ id }) => id !== one.id)
  if (others.length < chosen.length) return others
  if (chosen.length < MOST) return [...chosen, one]
  toast(refusal)
  return chosen
}

/** Gives the filters for a category, or undefined if the request fails. `readLists` then keeps the former ones. */
async function load(categoryId: string): Promise<MallFilters | undefined> {
  try {
    return mallRecord(await getGoodsFilters({ categoryId })) ?? {}
  } catch (failure) {
    toast(failureText(failure))
    return undefined
  }
}

/** Turns the chosen filters into fields for the request that lists products. */
const queryOf = ({ lowPrice, highPrice, category, brands, values }: GoodsFilters) => ({
  lowPrice,
  highPrice,
  categoryIds: category?.id,
  brandIds: joinedIds(brands),
  attributeInfo: joinedIds(values.flat()),
})

/**
 * The filters of a list of products. The drawer edits a copy of them, `form`, which takes effect when the member
 * confirms it. `changed` is called after that, and after a reset.
 */
export function useGoodsFilters(query: Query<'pagesMall/view/product/list'>, changed: () => void) {
  const { categoryId, source } = query
  const newest = latest()
  // `applied` and `form` share this object at first and after a reset, so that a late first answer fills both.
  const firstLists = reactive<Lists>({ categories: [], brands: [], attributes: [] })
  const none: GoodsFilters = {
    lowPrice: '',
    highPrice: '',
    category: categoryId ? choice(categoryId) : undefined,
    brands: [],
    values: [],
    lists: firstLists,
  }
  const applied = shallowRef<GoodsFilters>({
    ...none,
    lowPrice: query.lowPrice ?? '',
    brands: (query.brandId ?? '').split(',').flatMap(id => (id ? choice(id) : [])),
  })
  const form = ref<GoodsFilters>({ ...none })
  const isOpen = ref(false)

  let hasFirst = !categoryId || !!source
  const { run: loadFirst } = useBusy(async () => {
    if (hasFirst) return
    const answer = await load(categoryId!)
    Object.assign(firstLists, readLists(firstLists, answer))
    hasFirst = !!answer
  })

  function open() {
    form.value = { ...applied.value }
    isOpen.value = true
    void loadFirst()
  }

  /** Chooses a category, or clears it if it was chosen. Each category has other brands and attributes. */
  function toggleCategory(one: Choice) {
    const current = form.value
    current.category = current.category?.id === one.id ? undefined : one
    current.brands = []
    current.values = []
    void newest(load(one.id), answer => (current.lists = readLists(current.lists, answer)))
  }

  function toggleBrand(one: Choice) {
    form.value.brands = toggled(form.value.brands, one, '品牌最多选择五条')
  }

  function toggleValue(attribute: number, one: Choice) {
    const { lists, values } = form.value
    const chosen = toggled(values[attribute] ?? [], one, '属性值最多选择五条')
    form.value.values = lists.attributes.map((_, index) => (index === attribute ? chosen : (values[index] ?? [])))
  }

  function apply(filters: GoodsFilters) {
    applied.value = filters
    isOpen.value = false
    changed()
  }

  function confirm() {
    const { lowPrice, highPrice } = form.value
    if (lowPrice && highPrice && num(lowPrice) > num(highPrice))
      Object.assign(form.value, { lowPrice: highPrice, highPrice: lowPrice })
    apply(form.value)
  }

  const reset = () => apply(none)

  const filterQuery = computed(() => queryOf(applied.value))
  const isNarrowed = computed(() => JSON.stringify(filterQuery.value) !== JSON.stringify(queryOf(none)))

  onLoad(loadFirst)

  return reactive({
    applied,
    form,
    isOpen,
    isNarrowed,
    open,
    toggleCategory,
    toggleBrand,
    toggleValue,
    confirm,
    reset,
    filterQuery,
  })
}
