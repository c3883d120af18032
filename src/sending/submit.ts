import { ref, watch } from 'vue'
import { useLayer } from '@/kit/layers'
import { oneAtATime } from '@/kit/oneAtATime'
import { usePage, type Page } from '@/kit/pages'

/** Locks a page against taps and typing; it can still be scrolled. Returns the function that unlocks it. */
function holdInput({ box }: Page): () => void {
  // Parts that are inert already are unlocked by the code that has locked them.
  const parts = [...(box?.children ?? [])].filter((part) => !part.hasAttribute('inert'))
  if (box?.contains(document.activeElement)) (document.activeElement as HTMLElement).blur()
  // In older browsers users can type in an editor as long as it contains the cursor, even if it has no focus.
  const selection = getSelection()
  if (box?.contains(selection?.anchorNode ?? null)) selection!.removeAllRanges()
  for (const part of parts) part.setAttribute('inert', '')
  return () => parts.forEach((part) => part.removeAttribute('inert'))
}

/** Passed to the action of a form while it is being submitted. */
export interface Sending {
  /**
   * Waits for something that is submitted with the form, such as an upload. Resolves to false if the user cancels to
   * continue editing.
   */
  until: (isThere: () => boolean) => Promise<boolean>
}

/**
 * Submits a form, once at a time. The page is locked from the tap on the button, because later input would be sent
 * incomplete or be lost when the page closes. While the form is only waiting for its uploads, the back button cancels
 * the submission, and the user can continue editing.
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
    // If the validation fails, the action ends before this runs, and the keyboard stays open.
    const timer = setTimeout(() => (free = holdInput(page)))
    try {
      await action({ until }, ...args)
    } finally {
      clearTimeout(timer)
      free()
    }
  })
}
