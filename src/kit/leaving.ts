import { ref } from 'vue'
import { showConfirm } from './dialogs'
import { useLayer } from './layers'
import { usePage } from './pages'

/**
 * Asks for confirmation before the user leaves the page by the back button or the arrow, so that unsaved input isn't
 * lost by accident. Navigation by the app itself continues without a question.
 */
export function useLeaveConfirmation(content: string) {
  const { leave } = usePage()
  /**
   * True while the question is open. The dialog is the top layer then, so the page's own layer is removed, and added
   * again if the user stays.
   */
  const isAsking = ref(false)

  async function close() {
    if (isAsking.value) return
    isAsking.value = true
    if (await showConfirm({ content })) leave()
    else isAsking.value = false
  }
  useLayer(() => !isAsking.value, close)
}
