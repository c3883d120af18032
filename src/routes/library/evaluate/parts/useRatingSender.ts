import { call } from '@/kit/http'
import { usePage } from '@/kit/pages'
import { viewerId } from '@/kit/signIn'
import { sendForm } from '@/sending/sendForm'
import { useArrivals } from '@/sending/useArrivals'
import type { Id } from '@/types/account'
import type { RatingDraft, SysScore } from '@/types/catalogue'
import { score_delete, score_save } from '@/types/endpoints'
import { loadRatings } from '../../parts/useRatings'

/** What tells a rating from others. Its author hears also of an anonymous one that it is theirs. */
type Said = Pick<SysScore, 'uid' | 'evaluateText' | 'musicScore'>

/** Sends the rating of an entry so that it is there once, and as it was written last: a new one replaces one that has arrived. */
export function useRatingSender(recordLibraryId: Id, bindType: string) {
  const { page } = usePage()
  const arrived = useArrivals(
    () => loadRatings({ page: 1, limit: 10 }, bindType, recordLibraryId),
    ({ uid, evaluateText, musicScore }: Said) => ({ uid, evaluateText, musicScore }),
  )

  return (draft: RatingDraft, said: Omit<Said, 'uid'>) =>
    sendForm(score_save, draft, {
      page,
      ...arrived({ ...said, uid: viewerId()! }),
      async correct({ uniqueId }) {
        const removed = await call('POST', score_delete, { uniqueId })
        return removed.ok ? call('POST', score_save, draft) : removed
      },
    })
}
