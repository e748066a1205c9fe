import { ref, shallowRef, watch } from 'vue'
import { inForeground } from '@/platform/foreground'
import { locationAuthorization, watchPosition } from '@/platform/position'
import type { Position } from '@/types'

/** How long the member is taken to be where the phone has seen them. */
const VALID = 10 * 60_000

const place = shallowRef<Position>()
let seenAt = -Infinity
/** A phone that watches the member and says nothing has them where they were. */
let isWatched = false

/**
 * Where the phone has seen the member last. While a map shows it tells of every move, unlike `memberFix`, on which lists
 * and maps rest.
 */
export const lastSeen = (): Position | undefined => place.value

export function seeMember(found?: Position): void {
  place.value = found
  seenAt = found ? Date.now() : -Infinity
}

/** For how long the phone hasn't known where the member is. */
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

/** Lets the phone watch a member whom it has found, for as long as a map shows them. */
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
