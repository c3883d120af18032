import { call } from '@/kit/http'
import { usePage } from '@/kit/pages'
import { sendForm } from '@/sending/sendForm'
import type { Id } from '@/types/account'
import type { Endpoint } from '@/types/endpoint'
import type { Removal, Reviewed } from './saveKinds'

/**
 * Sends a catalogue entry without creating duplicates on retry. `findSent` looks for an earlier draft that has arrived,
 * which is then corrected with the current input. Proposals can't be corrected during the review; the user is told that
 * the earlier one counts.
 */
export function useEntrySender<Draft extends object>(
  path: Endpoint<Id | null, Draft | Removal>,
  findSent: (draft: Draft) => Promise<Reviewed | false | undefined>,
  isProposal: boolean,
) {
  const { page, leave } = usePage()
  let isInDoubt = false

  /** Returns the id of a new entry, or undefined if the draft wasn't saved. */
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
