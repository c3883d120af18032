import { callAloud, type Outcome } from '@/kit/http'
import { usePage } from '@/kit/pages'
import type { Id } from '@/types/account'
import type { Endpoint } from '@/types/endpoint'
import { sendForm } from '@/utils/sendOnce'
import type { Removal, Reviewed } from './saveKinds'

/**
 * Sends the entry of a form so that it is there once, also when answers get lost. `findSent` looks for what came of a
 * draft; what the user has changed since then follows as a correction.
 */
export function useEntrySender<Draft extends object>(
  path: Endpoint<Id | null, Draft | Removal>,
  findSent: (draft: Draft) => Promise<Outcome<Reviewed>>,
) {
  const { page } = usePage()
  /** What has gone out, as long as nobody knows whether it has arrived. */
  let lost: Draft | undefined

  /** The number of a new entry; nothing when the server doesn't have what was sent. */
  async function send(draft: Draft): Promise<{ id?: Id } | undefined> {
    const found: { entry?: Reviewed; isOutdated?: boolean } = {}
    const answer = await sendForm<Id | null, Draft | Removal>(path, draft, `${page.key}`, async () => {
      const sought = lost ?? draft
      const sent = await findSent(sought)
      if (!sent.ok) return undefined
      lost = undefined
      found.entry = sent.data
      found.isOutdated = JSON.stringify(sought) !== JSON.stringify(draft)
      return sent.data !== undefined
    })
    if (!answer.ok) {
      if (answer.why === 'no-answer') lost ??= draft
      return undefined
    }
    const { entry, isOutdated } = found
    if (entry && isOutdated && !(await callAloud('POST', path, { ...draft, id: entry.id })).ok) return undefined
    return { id: answer.data ?? entry?.id }
  }
  return { send, isInDoubt: () => lost !== undefined }
}
