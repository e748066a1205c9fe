import { savePicture } from './album'
import { actionSheet } from './feedback'
import { lazyPopup } from './lazyPopup'
import { showPopup } from './popup'

const load = () => Promise.all([import('vant/es/image-preview'), import('vant/es/image-preview/style/index')])

async function offerToSave(url: string) {
  if ((await actionSheet(['保存图片'])) === 0) await savePicture(url, '保存失败，请重新尝试')
}

/**
 * Shows pictures full screen, to swipe, to zoom and, by a long press, to save. `current` is the address or the index of
 * the picture that shows first.
 */
export const previewImages = lazyPopup(
  load,
  async ([{ ImagePreview }], urls: string[], current: string | number = 0) => {
    const start = typeof current === 'number' ? current : urls.indexOf(current)
    /** True when the phone has ended the touch itself, to show its own menu. That can save the picture, too. */
    let isTaken = false
    const follow = ({ type }: Event) => void (isTaken = type === 'touchcancel')
    await showPopup(ImagePreview, () => ({
      images: urls,
      'aria-label': '图片预览',
      showIndex: urls.length > 1,
      startPosition: Math.max(0, start),
      onTouchstartPassiveCapture: follow,
      onTouchcancelCapture: follow,
      onLongPress: ({ index }: { index: number }) => isTaken || offerToSave(urls[index]!),
    }))
  },
)
