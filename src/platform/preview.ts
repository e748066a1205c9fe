import { useBusy } from '@/utils/busy'
import { savePicture } from './album'
import { showPopup } from './popup'

/**
 * Shows pictures full screen, to swipe, to zoom and, by a long press, to save. `current` is the address or the index of
 * the first one.
 */
export const { run: previewImages } = useBusy(async (urls: string[], current: string | number = 0) => {
  const [{ ImagePreview }] = await Promise.all([
    import('vant/es/image-preview'),
    import('vant/es/image-preview/style/index'),
  ])
  const start = typeof current === 'number' ? current : urls.indexOf(current)
  await showPopup(ImagePreview, () => ({
    images: urls,
    startPosition: Math.max(0, start),
    onLongPress: ({ index }: { index: number }) => savePicture(urls[index]!),
  }))
})
