import { call, type Outcome } from '@/kit/http'
import { activePage } from '@/kit/pages'
import { sendForm } from '@/sending/sendForm'
import type { Id } from '@/types/account'
import type { Endpoint } from '@/types/endpoint'

interface RecordAccess<StoredRecord> {
  /** The user's record when the form was opened. */
  initialRecord?: StoredRecord
  fetchRecord: () => Promise<Outcome<StoredRecord>>
  /** Whether a record contains the data that is being submitted. */
  isSame: (record: StoredRecord) => boolean
  /** Returns the review status of the record. */
  reviewStateOf: (record: StoredRecord) => number | undefined
}

/**
 * Submits data of which the server keeps one record per user: the first submission creates it, later ones update it by
 * `id`. After a dropped response, checks whether the record contains the data. If it contains other data, the next
 * attempt updates it instead of creating a second record.
 */
export async function submitApplication<StoredRecord extends { id?: Id }, Sent extends { id?: Id }>(
  path: Endpoint<unknown, Sent>,
  request: Sent,
  { initialRecord, fetchRecord, isSame, reviewStateOf }: RecordAccess<StoredRecord>,
): Promise<boolean> {
  async function findOnServer(): Promise<StoredRecord | false | undefined> {
    const response = await fetchRecord()
    return response.ok ? (response.data ?? false) : undefined
  }
  const updateExisting = ({ id }: StoredRecord) => call('POST', path, { ...request, id })
  function hasArrived(record: StoredRecord): boolean {
    if (!isSame(record)) return false
    // If the user submits unchanged data, only a new review status shows that it has arrived.
    const isUnchanged = initialRecord?.id && isSame(initialRecord)
    return !isUnchanged || reviewStateOf(record) !== reviewStateOf(initialRecord)
  }
  return (
    await sendForm(path, request, { page: activePage.value, findOnServer, updateExisting, matchesDraft: hasArrived })
  ).ok
}
