import { call } from '@/kit/http'
import { usePage } from '@/kit/pages'
import { sendForm } from '@/sending/sendForm'
import type { Id } from '@/types/account'
import type { Endpoint } from '@/types/endpoint'
import type { DeletionPayload, SavedEntry } from './saveKinds'

/**
 * Sends a catalogue entry without creating duplicates on retry. `findSent` looks for an earlier draft that has arrived,
 * which is then corrected with the current input. Proposals can't be corrected during the review; the user is told that
 * the earlier one counts.
 */
export function useEntrySender<Draft extends object>(
  path: Endpoint<Id | null, Draft | DeletionPayload>,
  findSent: (draft: Draft) => Promise<SavedEntry | false | undefined>,
  isProposal: boolean,
) {
  const { page, leave } = usePage()
  let isOutcomeUnknown = false

  /** Returns the id of a new entry, or undefined if the draft wasn't saved. */
  async function send(draft: Draft): Promise<{ id?: Id } | undefined> {
    const answer = await sendForm<Id | null, Draft | DeletionPayload, SavedEntry>(path, draft, {
      page,
      findOnServer: () => findSent(draft),
      updateExisting: isProposal ? undefined : ({ id }) => call('POST', path, { ...draft, id }),
    })
    isOutcomeUnknown = !answer.ok && answer.reason === 'no-response'
    if (!answer.ok && answer.reason === 'earlier-draft-kept') leave()
    if (!answer.ok) return undefined
    const created = answer.data ?? undefined
    return { id: typeof created === 'object' ? created.id : created }
  }
  return { send, isOutcomeUnknown: () => isOutcomeUnknown }
}
