// Imported together, so that the styles come in the order in which they build on each other.
import { showImagePreview } from 'vant/es/image-preview'
import 'vant/es/image-preview/style'
import './pictureViewer.css'

/** The library waits so long, in milliseconds, whether a tap becomes two; before, taps are meant for what opened it. */
const FIRST_TAPS = 750

// Without a name a picture is read out by its address, and the shade behind it as a button for nothing.
const name = ({ target }: Event) => {
  const viewer = target instanceof HTMLImageElement && target.closest('.van-image-preview')
  if (!viewer) return
  target.alt = '图片'
  viewer.previousElementSibling?.setAttribute('aria-label', '关闭')
}
document.addEventListener('load', name, true)

/** Shows pictures full size, and gives back what closes them. */
export function showPictures(images: string[], startPosition: number, onClose: () => void) {
  const opened = performance.now()
  const viewer = showImagePreview({
    images,
    startPosition,
    showIndex: images.length > 1,
    closeOnPopstate: false,
    // The library hears fingers only: a mouse needs a button.
    closeable: matchMedia('(pointer: fine)').matches,
    beforeClose: () => performance.now() - opened > FIRST_TAPS,
    onClose,
  })
  return () => viewer?.close()
}
