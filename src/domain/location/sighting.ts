import { ref, shallowRef, watch } from 'vue'
import { inForeground } from '@/platform/foreground'
import { locationAuthorization, watchPosition } from '@/platform/position'
import type { Position } from '@/types'

/** For how long, in milliseconds, the member counts as still being at the last reported position. */
const VALID = 10 * 60_000

const place = shallowRef<Position>()
let seenAt = -Infinity
/** True while the phone reports every move of the member. As long as no report comes, the member hasn't moved. */
let isWatched = false

/**
 * The member's last reported position. While a map is in view, this position changes with every move of the member.
 * `memberFix` changes only with a look-up, so that the labels on a map don't change all the time.
 */
export const lastSeen = (): Position | undefined => place.value

export function seeMember(found?: Position): void {
  place.value = found
  seenAt = found ? Date.now() : -Infinity
}

/** For how many milliseconds the phone hasn't known where the member is. */
export const unseenFor = (): number => (isWatched ? 0 : Date.now() - seenAt)

export const isInSight = (): boolean => unseenFor() < VALID

function loseSight() {
  if (isWatched) seenAt = Date.now()
  isWatched = false
}

const maps = ref(0)
watch(
  () => maps.value > 0 && inForeground.value && !!place.value,
  async (isFollowed, _, onCleanup) => {
    if (!isFollowed) return
    let stop = () => {}
    let isOver = false
    onCleanup(() => {
      isOver = true
      stop()
      loseSight()
    })
    if ((await locationAuthorization()) !== 'authorized' || isOver) return
    isWatched = isInSight()
    stop = watchPosition(found => {
      if (isOver) return
      seeMember(found)
      isWatched = true
    }, loseSight)
  },
)

/** While `isShown` gives true and the member's position is known, the phone reports every move of the member. */
export function followMember(isShown: () => boolean): void {
  watch(
    isShown,
    (shows, _, onCleanup) => {
      if (!shows) return
      maps.value++
      onCleanup(() => maps.value--)
    },
    { immediate: true },
  )
}
