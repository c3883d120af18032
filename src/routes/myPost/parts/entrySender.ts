import { call } from '@/kit/http'
import { usePage } from '@/kit/pages'
import { sendForm } from '@/sending/sendForm'
import type { Id } from '@/types/account'
import type { Endpoint } from '@/types/endpoint'
import type { Removal, Reviewed } from './saveKinds'

/**
 * Sends the entry of a form so that it is there once, also when answers get lost. `findSent` looks for what came of a
 * draft; what the user has changed since then follows as a correction. A proposal takes none while it is reviewed: there
 * the user reads that the earlier one counts.
 */
export function useEntrySender<Draft extends object>(
  path: Endpoint<Id | null, Draft | Removal>,
  findSent: (draft: Draft) => Promise<Reviewed | false | undefined>,
  isProposal: boolean,
) {
  const { page, leave } = usePage()
  let isInDoubt = false

  /** The number of a new entry; nothing when the server doesn't have what was sent. */
  async function send(draft: Draft): Promise<{ id?: Id } | undefined> {
    const answer = await sendForm<Id | null, Draft | Removal, Reviewed>(path, draft, {
      page,
      find: () => findSent(draft),
      correct: isProposal ? undefined : ({ id }) => call('POST', path, { ...draft, id }),
    })
    isInDoubt = !answer.ok && answer.why === 'no-answer'
    if (!answer.ok && answer.why === 'earlier') leave()
    if (!answer.ok) return undefined
    const made = answer.data ?? undefined
    return { id: typeof made === 'object' ? made.id : made }
  }
  return { send, isInDoubt: () => isInDoubt }
}
