import { call } from '@/kit/http'
import { usePage } from '@/kit/pages'
import { sendForm } from '@/sending/sendForm'
import type { Id } from '@/types/account'
import type { Endpoint } from '@/types/endpoint'
import type { DeletionPayload, SavedEntry } from './saveKinds'

/**
 * Sends a catalogue entry. If an earlier request has already saved it, although the response was dropped, a retry updates
 * the saved entry instead of creating a duplicate. Proposals can't be updated during their review: the user reads that
 * the current one wasn't sent, and the form closes.
 */
export function useEntrySender<Draft extends object>(
  endpoint: Endpoint<Id | null, Draft | DeletionPayload>,
  findSavedEntry: (draft: Draft) => Promise<SavedEntry | false | undefined>,
  isProposal: boolean,
) {
  const { page, leave } = usePage()
  let isOutcomeUnknown = false

  /** Returns undefined unless the draft is known to be saved. `id` is missing if the response doesn't contain it. */
  async function send(draft: Draft): Promise<{ id?: Id } | undefined> {
    const response = await sendForm<Id | null, Draft | DeletionPayload, SavedEntry>(endpoint, draft, {
      page,
      findOnServer: () => findSavedEntry(draft),
      updateExisting: isProposal ? undefined : ({ id }) => call('POST', endpoint, { ...draft, id }),
    })
    isOutcomeUnknown = !response.ok && response.reason === 'no-response'
    if (!response.ok && response.reason === 'earlier-draft-kept') leave()
    if (!response.ok) return undefined
    const idOrEntry = response.data ?? undefined
    return { id: typeof idOrEntry === 'object' ? idOrEntry.id : idOrEntry }
  }
  return { send, isOutcomeUnknown: () => isOutcomeUnknown }
}
