import { loadMoments, plainTextOf } from '@/community/moments'
import type { PostType } from '@/community/postKinds'
import { call } from '@/kit/http'
import { usePage } from '@/kit/pages'
import { signedInUserId } from '@/kit/signIn'
import { sendForm } from '@/sending/sendForm'
import { useDraftLookup } from '@/sending/useDraftLookup'
import { moments_delete, moments_save } from '@/types/endpoints'
import { type Moment, type MomentDraft, MomentSortOrder } from '@/types/moments'

/**
 * Sends a post or question without creating duplicates on retry. Posts can't be edited: if the server has
 * already saved an earlier version of the text, that post is deleted and the current text is sent as a new one.
 */
export function usePostSender(type: PostType) {
  const { page } = usePage()
  const createDraftLookup = useDraftLookup(
    () => loadMoments({ page: 1, limit: 10, type, orderType: MomentSortOrder.newest, userId: signedInUserId() }),
    // The server may add whitespace between HTML elements, so compare the text without it.
    (it: Pick<Moment, 'type' | 'content' | 'url'>) => ({ text: plainTextOf(it).replace(/\s/g, ''), url: it.url }),
  )

  return (draft: MomentDraft) =>
    sendForm(moments_save, draft, {
      page,
      ...createDraftLookup(draft),
      async updateExisting({ id }) {
        const deleteResponse = await call('POST', moments_delete, { id })
        return deleteResponse.ok ? call('POST', moments_save, draft) : deleteResponse
      },
    })
}
