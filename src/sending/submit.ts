import { ref, watch } from 'vue'
import { useLayer } from '@/kit/layers'
import { oneAtATime } from '@/kit/oneAtATime'
import { usePage, type Page } from '@/kit/pages'

/** Blocks taps and typing on a page; it can still be scrolled. Returns the function that unblocks them. */
function lockInput({ scrollContainer }: Page): () => void {
  // Leaves out elements that are inert already: the code that has disabled them also enables them again.
  const contents = [...(scrollContainer?.children ?? [])].filter((part) => !part.hasAttribute('inert'))
  if (scrollContainer?.contains(document.activeElement)) (document.activeElement as HTMLElement).blur()
  // In older browsers users can type in an editor as long as it contains the cursor, even if it has no focus.
  const selection = getSelection()
  if (scrollContainer?.contains(selection?.anchorNode ?? null)) selection!.removeAllRanges()
  for (const part of contents) part.setAttribute('inert', '')
  return () => contents.forEach((part) => part.removeAttribute('inert'))
}

/** Passed to the action of a form while it is being submitted. */
export interface SubmitContext {
  /**
   * Waits for something that is submitted with the form, such as an upload. Resolves to false if the user cancels to
   * continue editing.
   */
  waitUntil: (isReady: () => boolean) => Promise<boolean>
}

/**
 * Submits a form, once at a time. The page is locked from the tap on the button, because later input would be sent
 * incomplete or be lost when the page closes. While the form is only waiting for its uploads, the back button cancels
 * the submission, and the user can continue editing.
 */
export function useSubmit<Args extends unknown[]>(action: (context: SubmitContext, ...args: Args) => Promise<void>) {
  const { page } = usePage()
  page.isForm = true
  const waitCount = ref(0)
  const isCancelled = ref(false)
  // While the form waits, back navigation runs the second function instead of leaving the page.
  useLayer(
    () => waitCount.value > 0,
    () => (isCancelled.value = true),
  )

  async function waitUntil(isReady: () => boolean): Promise<boolean> {
    const isWaitOver = () => isCancelled.value || isReady()
    waitCount.value++
    if (!isWaitOver()) await new Promise((resolve) => watch(isWaitOver, resolve, { once: true }))
    waitCount.value--
    return !isCancelled.value
  }
  return oneAtATime(async (...args: Args) => {
    isCancelled.value = false
    let unlockInput = () => {}
    // If the validation fails, the action ends before this runs, and the keyboard stays open.
    const lockTimer = setTimeout(() => (unlockInput = lockInput(page)))
    try {
      await action({ waitUntil }, ...args)
    } finally {
      clearTimeout(lockTimer)
      unlockInput()
    }
  })
}
