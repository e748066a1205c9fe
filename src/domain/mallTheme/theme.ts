import { computed, ref } from 'vue'
import { getMallSettings } from '@/api/mallApi'
import { useMallStore } from '@/store'
import { lookUp } from '@/utils/failures'
import { parseJson } from '@/utils/values'
import { set16ToRgb } from './colors'
import { controlsOf, defaults } from './defaults'
import { mappings } from './mappings'

function styleOf(setting: string | undefined, variables: Record<string, string>): Record<string, string> {
  const record = parseJson<Record<string, unknown>>(setting, {})
  const style: Record<string, string> = {}
  for (const [variable, field] of Object.entries(variables)) {
    const value = record[field]
    if (!value || typeof value !== 'string') break
    style[variable] = value
    const halo = variable.endsWith('_main') && set16ToRgb(value, 0.1)
    if (halo) style[variable.replace(/main$/, 'halo')] = halo
  }
  return style
}

async function getDiyStyle(): Promise<void> {
  const mall = useMallStore()
  try {
    const { state, data } = await lookUp(() =>
      getMallSettings({ names: ['mall_store_show_is_enable', ...Object.keys(mappings)].join() }),
    )
    if (state !== 200) return
    if (!data) return mall.saveDiyStyle('ERROR')
    const [showsStores, ...settings] = data
    mall.mallStoreShowIsEnable = showsStores === '1'
    const styles = Object.values(mappings).map((variables, index) => styleOf(settings[index], variables))
    mall.saveDiyStyle(Object.assign({}, ...styles))
  } catch (error) {
    console.error(error)
    mall.saveDiyStyle('ERROR')
  }
}

let loaded: Promise<void> | undefined
const isLoaded = ref(false)

/** Loads the mall's colours at the first call. Later calls give the same promise. */
export const getDiyStyleOnce = (): Promise<void> => (loaded ??= getDiyStyle().finally(() => (isLoaded.value = true)))

/** Whether pages show shops at all. False until the colours are loaded: this setting comes in the same answer. */
export const showsShops = computed(() => isLoaded.value && !useMallStore().mallStoreShowIsEnable)

/** The mall's colours as style variables, for the root element of its pages. */
export const diyStyle_var = computed(() => {
  const style = useMallStore().xDiyStyle
  if (style === 'ERROR') return defaults
  const colours = { ...defaults, ...style }
  return style['--color_main'] ? { ...colours, ...controlsOf(colours) } : colours
})
