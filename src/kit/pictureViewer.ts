// Imported together, so that the style sheets keep this order in the cascade.
import { showImagePreview } from 'vant/es/image-preview'
import 'vant/es/image-preview/style'
import './pictureViewer.css'

/**
 * Taps don't close the viewer in this time after it has opened, as they may be second taps on the picture that opened
 * it. Includes the 250 ms that the library waits for a double tap.
 */
const IGNORED_TAPS_MS = 750

/**
 * Labels a picture and the overlay behind it for screen readers. Otherwise they would read out the URL of the picture,
 * and the overlay as a button without a name.
 */
const labelPicture = ({ target }: Event) => {
  const viewer = target instanceof HTMLImageElement && target.closest('.van-image-preview')
  if (!viewer) return
  target.alt = '图片'
  viewer.previousElementSibling?.setAttribute('aria-label', '关闭')
}
document.addEventListener('load', labelPicture, true)

/** Opens the full-screen picture viewer and returns the function that closes it. */
export function showPictures(urls: string[], startPosition: number, onClose: () => void) {
  const openedAt = performance.now()
  const viewer = showImagePreview({
    images: urls,
    startPosition,
    showIndex: urls.length > 1,
    closeOnPopstate: false,
    // The library closes the viewer on touch events only, so mouse users need a button.
    closeable: matchMedia('(pointer: fine)').matches,
    beforeClose: () => performance.now() - openedAt > IGNORED_TAPS_MS,
    onClose,
  })
  return () => viewer?.close()
}
