import { call, type Outcome } from '@/kit/http'
import { usePage } from '@/kit/pages'
import { isAuth } from '@/kit/signIn'
import type { Id } from '@/types/account'
import { news_info, news_list, news_save } from '@/types/endpoints'
import type { News, NewsDraft } from '@/types/news'
import { sendForm } from '@/utils/sendOnce'

/** A new article whose answer got lost, if the server has it. Others may have its title and its cover, but not its words. */
async function findArrived({ type, title, pic, details }: NewsDraft): Promise<Outcome<News>> {
  const own = await call('GET', news_list, { page: 1, limit: 10, type, uid: isAuth() })
  if (!own.ok) return own
  const found = own.data?.find((it) => it.title === title && (it.pic ?? '') === pic)
  if (!found) return { ok: true, data: undefined }
  const whole = await call('GET', news_info, { id: found.id })
  return whole.ok && whole.data?.details !== details ? { ok: true, data: undefined } : whole
}

/** Sends an article so that it is there once, however often the user has to try. */
export function useArticleSending() {
  const { page } = usePage()
  /** A new article that went out without an answer, and its number once it has turned out to be there. */
  let lost: NewsDraft | undefined
  let arrived: Id | undefined

  return async function send(written: NewsDraft): Promise<boolean> {
    const draft = arrived ? { ...written, id: arrived } : written
    const before = lost ?? draft
    const answer = await sendForm(news_save, draft, String(page.key), async () => {
      // A change can go out twice.
      if (draft.id) return false
      const found = await findArrived(before)
      if (!found.ok) return undefined
      if (!found.data || JSON.stringify(before) === JSON.stringify(draft)) return found.data !== undefined
      // What the user has written since then corrects what is there.
      arrived = draft.id = found.data.id
      return false
    })
    lost = answer.ok || answer.why === 'refused' ? undefined : before
    return answer.ok
  }
}
