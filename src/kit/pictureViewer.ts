// Imported in this order, so that our styles override those of the library.
import { showImagePreview } from 'vant/es/image-preview'
import 'vant/es/image-preview/style'
import './pictureViewer.css'

/**
 * Time after opening in which taps don't close the viewer: they may be accidental second taps on the picture that
 * opened it. Includes the 250 ms that the library waits for a double tap.
 */
const MIN_OPEN_MS = 750

/** Labels the picture and the overlay behind it for screen readers, as the library doesn't. */
const labelPictureAndOverlay = ({ target }: Event) => {
  const viewer = target instanceof HTMLImageElement && target.closest('.van-image-preview')
  if (!viewer) return
  target.alt = '图片'
  viewer.previousElementSibling?.setAttribute('aria-label', '关闭')
}
document.addEventListener('load', labelPictureAndOverlay, true)

/** Opens the full-screen picture viewer and returns the function that closes it. */
export function showPictures(urls: string[], startIndex: number, onClose: () => void) {
  const openedAt = performance.now()
  const viewer = showImagePreview({
    images: urls,
    startPosition: startIndex,
    showIndex: urls.length > 1,
    closeOnPopstate: false,
    // The library closes the viewer on touch events only, so mouse users need a button.
    closeable: matchMedia('(pointer: fine)').matches,
    beforeClose: () => performance.now() - openedAt > MIN_OPEN_MS,
    onClose,
  })
  return () => viewer?.close()
}
