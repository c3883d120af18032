import { reactive, ref } from 'vue'
import { failureReasonOf, type FailureReason } from '@/kit/resource'
import { parseScene, type ProgramCodeRoute } from './programCodes'
import { captureReferrer, type LinkParameters, type ReferrerOptions } from './share'

interface LinkQueryOptions extends ReferrerOptions {
  /** Called once `query` is complete. `isFromCode`: a program code has opened the page. */
  onComplete?: (isFromCode: boolean) => void
}

/** Query of a page that a link or a program code can open. Also saves the referrer. */
export function useLinkQuery<Query extends LinkParameters & { id?: string }>(
  route: ProgramCodeRoute,
  linkQuery: Query,
  { onComplete, ...referrerOptions }: LinkQueryOptions = {},
) {
  const query = reactive({ ...linkQuery })
  /** Why `query` has no `id`. `none`: the link has none; otherwise the program code couldn't be loaded. */
  const missingIdReason = ref<FailureReason>()
  let isComplete = false

  /** Adds the content of the program code to `query`. Returns whether `query` has an `id`; if not, call it again. */
  async function completeQuery(): Promise<boolean> {
    if (isComplete) return true
    missingIdReason.value = undefined
    const programCode = await captureReferrer(linkQuery, referrerOptions)
    // The page may have called this again meanwhile, e.g. because the user has briefly left the app.
    if (isComplete) return true
    const content = programCode.ok ? programCode.data : undefined
    if (content) Object.assign(query, parseScene(route, content.scene))
    isComplete = Boolean(query.id)
    if (isComplete) onComplete?.(Boolean(content))
    else missingIdReason.value = failureReasonOf(programCode)
    return isComplete
  }

  return { query, missingIdReason, completeQuery }
}
