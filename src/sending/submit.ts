import { ref, watch } from 'vue'
import { useLayer } from '@/kit/layers'
import { oneAtATime } from '@/kit/oneAtATime'
import { usePage, type Page } from '@/kit/pages'

/** What a page shows can still be scrolled, but neither tapped nor written in. */
function holdInput({ box }: Page): () => void {
  // What is held already is given back by whoever holds it.
  const parts = [...(box?.children ?? [])].filter((part) => !part.hasAttribute('inert'))
  if (box?.contains(document.activeElement)) (document.activeElement as HTMLElement).blur()
  // Older web views let people write on in an editor as long as the cursor stands there, whatever has the focus.
  const selection = getSelection()
  if (box?.contains(selection?.anchorNode ?? null)) selection!.removeAllRanges()
  for (const part of parts) part.setAttribute('inert', '')
  return () => parts.forEach((part) => part.removeAttribute('inert'))
}

/** A form on its way to the server. */
export interface Sending {
  /** Waits until something is there that goes out with the form; false when the user writes on instead. */
  until: (isThere: () => boolean) => Promise<boolean>
}

/**
 * What the button of a form does, once at a time. From the tap on the page takes no input: it would go out in mid-sentence, or
 * be lost with the page. As long as the form only waits for its uploads, the back key calls it off, and the user can write on.
 */
export function useSubmit<Args extends unknown[]>(action: (sending: Sending, ...args: Args) => Promise<void>) {
  const { page } = usePage()
  page.isForm = true
  const waits = ref(0)
  const isCalledOff = ref(false)
  useLayer(
    () => waits.value > 0,
    () => (isCalledOff.value = true),
  )

  async function until(isThere: () => boolean): Promise<boolean> {
    const isOver = () => isCalledOff.value || isThere()
    waits.value++
    if (!isOver()) await new Promise((resolve) => watch(isOver, resolve, { once: true }))
    waits.value--
    return !isCalledOff.value
  }
  return oneAtATime(async (...args: Args) => {
    isCalledOff.value = false
    let free = () => {}
    // Where something is missing the action ends before this, and the keyboard stays open.
    const timer = setTimeout(() => (free = holdInput(page)))
    try {
      await action({ until }, ...args)
    } finally {
      clearTimeout(timer)
      free()
    }
  })
}
