import { loadMoments, plainWords, type ShownMoment } from '@/community/moments'
import { useAnswer } from '@/kit/answer'
import { isAuth } from '@/kit/signIn'
import { moments_save } from '@/types/endpoints'
import { type MomentDraft, MomentSortOrder, type MomentType } from '@/types/moments'
import { sendForm } from '@/utils/sendOnce'

/** Sends a post or a question so that it is there once, however often its writer has to try. */
export function usePostSender(type: MomentType) {
  const latest = () => loadMoments({ page: 1, limit: 10, type, orderType: MomentSortOrder.newest, userId: isAuth() })
  /** People say the same again: what they have written earlier has not arrived now. */
  const earlier = useAnswer(latest, [])
  void earlier.load()

  return (draft: MomentDraft) => {
    const isNew = ({ id }: ShownMoment) => !earlier.data?.some((it) => it.id === id)
    return sendForm(moments_save, draft, JSON.stringify(draft), async () => {
      const found = await latest()
      return found.ok ? found.data?.some((it) => isNew(it) && plainWords(it) === plainWords(draft)) : undefined
    })
  }
}
