import { ref } from 'vue'
import { showConfirm } from './dialogs'
import { useLayer } from './layers'
import { usePage } from './pages'

/**
 * Asks for confirmation when the user goes back from the page, so that they don't lose input by accident. Doesn't ask
 * when the app itself closes the page, e.g. after submitting a form.
 */
export function useLeaveConfirmation(question: string) {
  const { leave } = usePage()
  const isDialogOpen = ref(false)

  async function confirmLeaving() {
    if (isDialogOpen.value) return
    isDialogOpen.value = true
    if (await showConfirm({ content: question })) leave()
    else isDialogOpen.value = false
  }
  // Back navigation closes this layer instead of the page, and thereby opens the dialog.
  useLayer(() => !isDialogOpen.value, confirmLeaving)
}
