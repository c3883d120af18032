import { call } from '@/kit/http'
import { usePage } from '@/kit/pages'
import { isAuth } from '@/kit/signIn'
import type { Id } from '@/types/account'
import type { RatingDraft, SysScore } from '@/types/catalogue'
import { score_delete, score_save } from '@/types/endpoints'
import { sendForm } from '@/sending/sendForm'
import { useArrivals } from '@/sending/useArrivals'
import { loadRatings } from '../../parts/useRatings'

type Said = Pick<SysScore, 'evaluateText' | 'musicScore'>

/** Sends the rating of an entry so that it is there once, and as it was written last: a new one replaces one that has arrived. */
export function useRatingSender(recordLibraryId: Id, bindType: string) {
  const { page } = usePage()
  const arrived = useArrivals(
    () => loadRatings({ page: 1, limit: 10 }, bindType, recordLibraryId),
    // Servers may leave out who has rated anonymously.
    ({ uid, isAnonymity, evaluateText, musicScore }: Said & Pick<SysScore, 'uid' | 'isAnonymity'>) => ({
      author: isAnonymity === 1 ? '' : uid,
      evaluateText,
      musicScore,
    }),
  )

  return (draft: RatingDraft, said: Said) =>
    sendForm(score_save, draft, {
      page,
      ...arrived({ ...draft, ...said, uid: isAuth()! }),
      async correct({ uniqueId }) {
        const removed = await call('POST', score_delete, { uniqueId })
        // Refused: it is somebody else's, who has said the same without a name.
        return removed.ok || removed.why === 'refused' ? call('POST', score_save, draft) : removed
      },
    })
}
