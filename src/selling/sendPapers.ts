import { type Outcome } from '@/kit/http'
import type { Code, Id } from '@/types/account'
import type { Endpoint } from '@/types/endpoint'
import { SettleStatus } from '@/types/onboarding'
import { sendForm } from '@/utils/sendOnce'

interface Kept {
  id?: Id
  state?: Code
}

/**
 * Sends papers of which the server keeps one set for each user: the first ones make a record, later ones carry its `id` and
 * change it. When an answer gets lost, the record says whether they have arrived, and the next try changes that one instead
 * of making a second.
 */
export async function sendPapers<Stored, Sent extends { id?: Id }>(
  path: Endpoint<unknown, Sent>,
  papers: Sent,
  stored: {
    read: () => Promise<Outcome<Stored>>
    /** Its number and the state of its review. */
    of: (record: Stored) => Kept
    /** Whether the record says what is being sent. */
    isSame: (record: Stored) => boolean
  },
): Promise<boolean> {
  async function hasArrived() {
    const answer = await stored.read()
    if (!answer.ok) return undefined
    if (!answer.data) return false
    const { id, state } = stored.of(answer.data)
    papers.id = id
    // Papers that were refused and go out again as they were are still the refused ones as long as their state says so.
    return stored.isSame(answer.data) && Number(state) !== SettleStatus.refused
  }
  return (await sendForm(path, papers, '', hasArrived)).ok
}
