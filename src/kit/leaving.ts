import { ref } from 'vue'
import { showConfirm } from './dialogs'
import { useLayer } from './layers'
import { usePage } from './pages'

/**
 * Asks for confirmation when the user leaves the page with the phone's back button or the arrow in the navigation bar,
 * so that they don't lose unsaved input by accident. The app itself can leave the page without confirmation.
 */
export function useLeaveConfirmation(content: string) {
  const { leave } = usePage()
  /**
   * While the dialog is open it is the top overlay, which back navigation closes. The page's own layer is removed
   * meanwhile, and added again if the user stays.
   */
  const isDialogOpen = ref(false)

  async function confirmLeaving() {
    if (isDialogOpen.value) return
    isDialogOpen.value = true
    if (await showConfirm({ content })) leave()
    else isDialogOpen.value = false
  }
  useLayer(() => !isDialogOpen.value, confirmLeaving)
}
