import { call } from '@/kit/http'
import { usePage } from '@/kit/pages'
import { signedInUserId } from '@/kit/signIn'
import { sendForm } from '@/sending/sendForm'
import { useDraftLookup } from '@/sending/useDraftLookup'
import { news_list, news_save } from '@/types/endpoints'
import type { News, NewsDraft } from '@/types/news'

/**
 * Returns a function that sends an article without creating duplicates on retry. If an earlier request without a
 * response has saved the article, that article is updated.
 */
export function useArticleSending(getType: () => number) {
  const { page } = usePage()
  const createLookupOptions = useDraftLookup(
    () => call('GET', news_list, { page: 1, limit: 10, type: getType(), uid: signedInUserId() }),
    ({ title }: Pick<News, 'title'>) => ({ title }),
  )

  return async function send(draft: NewsDraft): Promise<boolean> {
    const response = await sendForm(news_save, draft, {
      page,
      // Sending an edit again changes nothing, so a retry doesn't have to look for the saved article.
      ...(draft.id ? { findOnServer: async () => false } : createLookupOptions(draft)),
      updateExisting: ({ id }) => call('POST', news_save, { ...draft, id }),
    })
    return response.ok
  }
}
