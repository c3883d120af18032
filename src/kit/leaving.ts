import { ref } from 'vue'
import { ask } from './dialogs'
import { useLayer } from './layers'
import { usePage } from './pages'

/**
 * Asks before the back key or the arrow closes the page. Whatever the app does by itself, leaving or opening another page,
 * goes on without a question.
 */
export function useLeaveQuestion(content: string) {
  const { leave } = usePage()
  /** The question takes the place of the page's layer, and gives it back when the user stays. */
  const isAsking = ref(false)

  async function close() {
    if (isAsking.value) return
    isAsking.value = true
    if (await ask({ content })) leave()
    else isAsking.value = false
  }
  useLayer(() => !isAsking.value, close)
}
