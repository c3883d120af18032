import { call } from '@/kit/http'
import { usePage } from '@/kit/pages'
import { signedInUserId } from '@/kit/signIn'
import { sendForm } from '@/sending/sendForm'
import { useDraftLookup } from '@/sending/useDraftLookup'
import { news_list, news_save } from '@/types/endpoints'
import type { News, NewsDraft } from '@/types/news'

/** Sends an article without creating duplicates on retry. Updates an earlier version that has already arrived. */
export function useArticleSending(kind: () => number) {
  const { page } = usePage()
  const lookupFor = useDraftLookup(
    () => call('GET', news_list, { page: 1, limit: 10, type: kind(), uid: signedInUserId() }),
    ({ title }: Pick<News, 'title'>) => ({ title }),
  )

  return async function send(draft: NewsDraft): Promise<boolean> {
    const answer = await sendForm(news_save, draft, {
      page,
      // Edits are idempotent, so a retry doesn't have to look for an earlier one.
      ...(draft.id ? { findOnServer: async () => false } : lookupFor(draft)),
      updateExisting: ({ id }) => call('POST', news_save, { ...draft, id }),
    })
    return answer.ok
  }
}
