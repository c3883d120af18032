import { call } from '@/kit/http'
import { usePage } from '@/kit/pages'
import { isAuth } from '@/kit/signIn'
import { news_info, news_list, news_save } from '@/types/endpoints'
import type { News, NewsDraft } from '@/types/news'
import { sendForm } from '@/utils/sendForm'

/** A new article, if the server has it. Others may have its title and its cover, but not its words. */
async function findNew({ type, title, pic, details }: NewsDraft): Promise<News | false | undefined> {
  const own = await call('GET', news_list, { page: 1, limit: 10, type, uid: isAuth() })
  if (!own.ok) return undefined
  const found = own.data?.find((it) => it.title === title && (it.pic ?? '') === pic)
  if (!found) return false
  const whole = await call('GET', news_info, { id: found.id })
  return whole.ok ? whole.data?.details === details && whole.data : undefined
}

/** Sends an article so that it is there once, and as it was written last, however often the user has to try. */
export function useArticleSending() {
  const { page } = usePage()

  return async function send(draft: NewsDraft): Promise<boolean> {
    const answer = await sendForm(news_save, draft, {
      page,
      // A change can go out twice.
      find: async () => !draft.id && findNew(draft),
      correct: ({ id }) => call('POST', news_save, { ...draft, id }),
    })
    return answer.ok
  }
}
