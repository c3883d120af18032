import { call, type Outcome } from '@/kit/http'
import { front } from '@/kit/pages'
import { sendForm } from '@/sending/sendForm'
import type { Id } from '@/types/account'
import type { Endpoint } from '@/types/endpoint'

interface Stored<Kept> {
  /** The record as the form has found it. */
  before?: Kept
  read: () => Promise<Outcome<Kept>>
  /** Whether the record says what is being sent. */
  isSame: (record: Kept) => boolean
  /** How far its review is. */
  stateOf: (record: Kept) => number | undefined
}

/**
 * Sends papers of which the server keeps one set for each user: the first ones make a record, later ones carry its `id` and
 * change it. When an answer gets lost, the record says whether they have arrived. If there is one that says something else,
 * the next try changes that one instead of making a second.
 */
export async function sendPapers<Kept extends { id?: Id }, Sent extends { id?: Id }>(
  path: Endpoint<unknown, Sent>,
  papers: Sent,
  { before, read, isSame, stateOf }: Stored<Kept>,
): Promise<boolean> {
  async function find(): Promise<Kept | false | undefined> {
    const answer = await read()
    return answer.ok ? (answer.data ?? false) : undefined
  }
  const correct = ({ id }: Kept) => call('POST', path, { ...papers, id })
  // Where nothing was changed, only a new review tells that the papers have come once more.
  const isUntouched = (record: Kept) => before?.id && isSame(before) && stateOf(before) === stateOf(record)
  const hasCome = (record: Kept) => isSame(record) && !isUntouched(record)
  return (await sendForm(path, papers, { page: front.value, find, correct, isSame: hasCome })).ok
}
