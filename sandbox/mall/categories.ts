export interface Category {
  id: number
  name: string
  children: Category[]
}

const names: Record<string, Record<string, string[]>> = {
  米面粮油: {
    新疆干果: ['红枣', '坚果', '果干'],
    地方特产: ['蜂蜜花酱', '枸杞花茶'],
    新鲜水果: ['苹果'],
    粮油方便: ['豆类杂粮', '方便速食'],
  },
  酒水饮品: { 饮用水: ['矿泉水'] },
  汽车用品: {
    车载电器: ['行车记录仪', '车载冰箱', '充气与电源'],
    车内用品: ['杯具', '颈枕靠垫', '遮阳挡', '手机支架'],
    养护清洁: ['玻璃水', '清洁用品'],
  },
  体育户外: { 露营装备: ['桌椅帐篷', '照明'], 户外防护: ['手套'] },
}

/** Three levels: 1 holds 101, which holds 10101. */
const tree = (names: object, outer = 0): Category[] =>
  Object.entries(names).map(([place, inner], index) => {
    const id = outer * 100 + index + 1
    return typeof inner === 'string'
      ? { id, name: inner, children: [] }
      : { id, name: place, children: tree(inner, id) }
  })

export const categories = tree(names)

export const allCategories = categories.flatMap(first => [
  first,
  ...first.children.flatMap(second => [second, ...second.children]),
])

export const categoryNamed = (name: string) => allCategories.find(category => category.name === name)!
export const categoryWithId = (id: unknown) => allCategories.find(category => String(category.id) === String(id))

/** Whether the first category lies in the second one, or is it. */
export const isWithin = (id: number, outer: unknown) => String(id).startsWith(String(outer))
