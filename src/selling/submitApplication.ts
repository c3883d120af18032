import { call, type Outcome } from '@/kit/http'
import { activePage } from '@/kit/pages'
import { sendForm } from '@/sending/sendForm'
import type { Id } from '@/types/account'
import type { Endpoint } from '@/types/endpoint'

interface ApplicationAccess<Application> {
  /** The user's application when the form was opened. */
  initialApplication?: Application
  fetchStoredApplication: () => Promise<Outcome<Application>>
  /** Whether an application contains the data that is being submitted. */
  isSame: (application: Application) => boolean
  reviewStateOf: (application: Application) => number | undefined
}

/**
 * Submits an application of which the server keeps one per user: the first submission creates it, later ones update it
 * by `id`. After a dropped response, checks whether the stored application contains the data. If it contains other
 * data, the next attempt updates it instead of creating a second one.
 */
export async function submitApplication<Application extends { id?: Id }, Sent extends { id?: Id }>(
  path: Endpoint<unknown, Sent>,
  request: Sent,
  { initialApplication, fetchStoredApplication, isSame, reviewStateOf }: ApplicationAccess<Application>,
): Promise<boolean> {
  async function findOnServer(): Promise<Application | false | undefined> {
    const response = await fetchStoredApplication()
    return response.ok ? (response.data ?? false) : undefined
  }
  const updateExisting = ({ id }: Application) => call('POST', path, { ...request, id })
  function hasArrived(stored: Application): boolean {
    if (!isSame(stored)) return false
    // If the user submits unchanged data, only a new review status shows that it has arrived.
    const isUnchanged = initialApplication?.id && isSame(initialApplication)
    return !isUnchanged || reviewStateOf(stored) !== reviewStateOf(initialApplication)
  }
  return (
    await sendForm(path, request, { page: activePage.value, findOnServer, updateExisting, matchesDraft: hasArrived })
  ).ok
}
