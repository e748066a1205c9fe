import { onScopeDispose, ref, watch, type Ref } from 'vue'

/** Shows the camera at the phone's back in a video element, as long as the component lives. */
export function useCamera(video: Readonly<Ref<HTMLVideoElement | null>>) {
  const state = ref<'starting' | 'on' | 'off'>('starting')
  let left = false
  let stream: MediaStream | undefined
  const stop = () => stream?.getTracks().forEach(track => track.stop())

  watch(video, async element => {
    if (!element) return
    try {
      stream = await navigator.mediaDevices.getUserMedia({ video: { facingMode: 'environment' } })
      if (left) return stop()
      element.srcObject = stream
      await element.play()
      state.value = 'on'
    } catch {
      state.value = 'off'
    }
  })
  onScopeDispose(() => {
    left = true
    stop()
  })

  return state
}
