import { call } from '@/kit/http'
import { usePage } from '@/kit/pages'
import { signedInUserId } from '@/kit/signIn'
import { sendForm } from '@/sending/sendForm'
import { useDraftLookup } from '@/sending/useDraftLookup'
import type { Id } from '@/types/account'
import type { RatingDraft, SysScore } from '@/types/catalogue'
import { score_delete, score_save } from '@/types/endpoints'
import { loadRatings } from '../../parts/useRatings'

/** Fields that identify a rating. In anonymous ratings, the server returns the `uid` to their author only. */
type RatingContent = Pick<SysScore, 'uid' | 'evaluateText' | 'musicScore'>

/**
 * Returns a function that submits a rating without creating duplicates. If an earlier draft has arrived in spite of a
 * dropped response, the new rating replaces it.
 */
export function useRatingSender(recordLibraryId: Id, bindType: string) {
  const { page } = usePage()
  const draftLookup = useDraftLookup(
    () => loadRatings({ page: 1, limit: 10 }, bindType, recordLibraryId),
    ({ uid, evaluateText, musicScore }: RatingContent) => ({ uid, evaluateText, musicScore }),
  )

  return (draft: RatingDraft, content: Omit<RatingContent, 'uid'>) =>
    sendForm(score_save, draft, {
      page,
      ...draftLookup({ ...content, uid: signedInUserId()! }),
      async updateExisting({ uniqueId }) {
        const response = await call('POST', score_delete, { uniqueId })
        return response.ok ? call('POST', score_save, draft) : response
      },
    })
}
