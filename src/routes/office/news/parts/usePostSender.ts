import { loadMoments, plainWords, type ShownMoment } from '@/community/moments'
import type { PostType } from '@/community/postKinds'
import { useAnswer } from '@/kit/answer'
import { call } from '@/kit/http'
import { usePage } from '@/kit/pages'
import { isAuth } from '@/kit/signIn'
import { moments_delete, moments_save } from '@/types/endpoints'
import { type MomentDraft, MomentSortOrder } from '@/types/moments'
import { sendForm } from '@/utils/sendForm'

/**
 * Sends a post or a question so that it is there once, however often its writer has to try, and as it was written last: posts
 * can't be changed, so a new one takes the place of one that has arrived.
 */
export function usePostSender(type: PostType) {
  const { page } = usePage()
  const latest = () => loadMoments({ page: 1, limit: 10, type, orderType: MomentSortOrder.newest, userId: isAuth() })
  /** People say the same again: what they have written earlier has not arrived now. */
  const earlier = useAnswer(latest, [])
  void earlier.load()

  return (draft: MomentDraft) => {
    const isNew = ({ id }: ShownMoment) => !earlier.data?.some((it) => it.id === id)
    return sendForm(moments_save, draft, {
      page,
      earlier,
      async find() {
        const found = await latest()
        if (!found.ok) return undefined
        return found.data?.find((it) => isNew(it) && plainWords(it) === plainWords(draft)) ?? false
      },
      async correct({ id }) {
        const removed = await call('POST', moments_delete, { id })
        return removed.ok ? call('POST', moments_save, draft) : removed
      },
    })
  }
}
