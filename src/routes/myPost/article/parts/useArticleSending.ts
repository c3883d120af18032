import { call } from '@/kit/http'
import { usePage } from '@/kit/pages'
import { viewerId } from '@/kit/signIn'
import { sendForm } from '@/sending/sendForm'
import { useArrivals } from '@/sending/useArrivals'
import { news_list, news_save } from '@/types/endpoints'
import type { News, NewsDraft } from '@/types/news'

/** Sends an article so that it is there once, and as it was written last, however often the user has to try. */
export function useArticleSending(kind: () => number) {
  const { page } = usePage()
  const arrived = useArrivals(
    () => call('GET', news_list, { page: 1, limit: 10, type: kind(), uid: viewerId() }),
    ({ title }: Pick<News, 'title'>) => ({ title }),
  )

  return async function send(draft: NewsDraft): Promise<boolean> {
    const answer = await sendForm(news_save, draft, {
      page,
      // A change can go out twice.
      ...(draft.id ? { find: async () => false } : arrived(draft)),
      correct: ({ id }) => call('POST', news_save, { ...draft, id }),
    })
    return answer.ok
  }
}
