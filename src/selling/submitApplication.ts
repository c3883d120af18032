import { call, type Outcome } from '@/kit/http'
import { activePage } from '@/kit/pages'
import { sendForm } from '@/sending/sendForm'
import type { Id } from '@/types/account'
import type { Endpoint } from '@/types/endpoint'

interface RecordAccess<StoredRecord> {
  /** Record from which the form was filled. */
  initialRecord?: StoredRecord
  fetchRecord: () => Promise<Outcome<StoredRecord>>
  /** Whether the stored record contains the data that is being submitted. */
  isSame: (record: StoredRecord) => boolean
  /** Returns the review status of the record. */
  reviewStateOf: (record: StoredRecord) => number | undefined
}

/**
 * Submits data of which the server keeps one record per user: the first submission creates the record, later ones
 * update it by `id`. After a dropped response, the record is read again to check whether the data has arrived. If there
 * is a record with different data, the next attempt updates it instead of creating a second one.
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
  // If the user hasn't changed anything, only a new review status shows that the data has arrived.
  const isUntouched = (record: StoredRecord) =>
    initialRecord?.id && isSame(initialRecord) && reviewStateOf(initialRecord) === reviewStateOf(record)
  const hasArrived = (record: StoredRecord) => isSame(record) && !isUntouched(record)
  return (
    await sendForm(path, request, { page: activePage.value, findOnServer, updateExisting, matchesDraft: hasArrived })
  ).ok
}
