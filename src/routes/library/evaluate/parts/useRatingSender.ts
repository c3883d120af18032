import { useAnswer } from '@/kit/answer'
import { call } from '@/kit/http'
import { usePage } from '@/kit/pages'
import { isAuth } from '@/kit/signIn'
import type { Id } from '@/types/account'
import type { RatingDraft, SysScore } from '@/types/catalogue'
import { library_commont_list, score_delete, score_save } from '@/types/endpoints'
import { sendForm } from '@/utils/sendForm'

/** Sends the rating of an entry so that it is there once, and as it was written last: a new one replaces one that has arrived. */
export function useRatingSender(recordLibraryId: Id, bindType: string) {
  const { page } = usePage()
  const latest = () =>
    call('GET', library_commont_list, { page: 1, limit: 10, bindType, scoreType: 6, isOpen: 1, recordLibraryId })
  /** People rate again: what they have said earlier has not arrived now. */
  const earlier = useAnswer(latest, [])
  void earlier.load()

  return (draft: RatingDraft, evaluateText: string) => {
    const isIt = (it: SysScore) => String(it.uid) === String(isAuth()) && (it.evaluateText ?? '') === evaluateText
    return sendForm(score_save, draft, {
      page,
      earlier,
      async find() {
        const found = await latest()
        if (!found.ok) return undefined
        return found.data?.find((it) => isIt(it) && !earlier.data?.some(({ id }) => id === it.id)) ?? false
      },
      async correct({ uniqueId }) {
        const removed = await call('POST', score_delete, { uniqueId })
        return removed.ok ? call('POST', score_save, draft) : removed
      },
    })
  }
}
