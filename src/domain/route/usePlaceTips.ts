import { ref, shallowRef } from 'vue'
import { positionOf } from '@/domain/location'
import { readLine } from '@/domain/map/lines'
import { getInputtips } from '@/platform/mapService'
import type { InputTip, Place } from '@/types'
import { delay, within } from '@/utils/time'
import { textOf } from '@/utils/values'

const PAUSE = 200
const LATE = 500

export function placeOf({ name = '', location = '' }: InputTip): Place | undefined {
  const [position] = readLine(location)
  const found = position && positionOf(position as never)
  return found ? { name, ...found } : undefined
}

/** Suggests places for a typed text. `notice` says if they are loading, have failed to load or if there are none. */
export function usePlaceTips() {
  const tips = shallowRef<InputTip[]>([])
  const notice = ref('')
  const failed = ref(false)
  let keywords = ''

  function show(found: InputTip[], word = '', isFailure = false) {
    tips.value = found
    notice.value = word
    failed.value = isFailure
  }

  /** Removes the suggestions, also those that are still loading. */
  function dropTips() {
    keywords = ''
    show([])
  }

  /** Loads suggestions. Asks again for the same text only after a failure: a second request would delay the answer. */
  async function findTips(text: string) {
    const asked = text.trim()
    if (asked === keywords && !failed.value) return
    keywords = asked
    const isCurrent = () => asked && asked === keywords
    show(tips.value.filter(({ name }) => asked && textOf(name).includes(asked)))
    await delay(PAUSE)
    if (!isCurrent()) return
    try {
      const answer = getInputtips({ keywords: asked })
      await within(LATE, answer, () => isCurrent() && show(tips.value, '加载中...'))
      const found = (await answer).tips?.filter(placeOf) ?? []
      if (isCurrent()) show(found, found.length ? '' : '暂无数据~')
    } catch {
      if (isCurrent()) show([], '加载失败，点击重试', true)
    }
  }

  return { tips, notice, failed, findTips, dropTips }
}
