import { call, type Outcome } from '@/kit/http'
import { rowsIn } from '@/kit/pager'
import { usePage } from '@/kit/pages'
import { containsValues, sendForm } from '@/sending/sendForm'
import { useDraftLookup } from '@/sending/useDraftLookup'
import type { Id } from '@/types/account'
import { libraryPurchase_save } from '@/types/endpoints'
import { type PurchaseDraft, type PurchaseRequest, PurchaseRequestState } from '@/types/purchaseRequests'
import { findPurchaseRequest, loadPurchaseRequests } from '../../parts/purchaseRequests'

type RequestContent = Omit<PurchaseDraft['recordLibraryPurchaseDTO'], 'id'> & { recordLibrary?: { id: Id } }

/**
 * Loads the lists in which a newly submitted purchase request can appear. The operator may already have answered it
 * when the app looks it up after a dropped response.
 */
async function loadOpenRequests(): Promise<Outcome<PurchaseRequest[]>> {
  const sentRequests = await loadPurchaseRequests(PurchaseRequestState.sent)
  if (!sentRequests.ok) return sentRequests
  const answeredRequests = await loadPurchaseRequests(PurchaseRequestState.answered)
  if (!answeredRequests.ok) return answeredRequests
  return { ok: true, data: [...rowsIn(sentRequests.data), ...rowsIn(answeredRequests.data)] }
}

/**
 * Submits a new or edited purchase request. After a dropped response, looks up the purchase request, so that a retry
 * doesn't create a duplicate.
 */
export function useRequestSender(existingRequest?: PurchaseRequest) {
  const { page } = usePage()
  const draftLookup = useDraftLookup(loadOpenRequests, ({ recordLibrary, quantity, idealPrice }: RequestContent) => ({
    versionId: recordLibrary?.id,
    quantity,
    idealPrice,
  }))

  return async function sendRequest(draft: PurchaseDraft): Promise<boolean> {
    const { recordLibraryDTO: version, recordLibraryPurchaseDTO: request } = draft
    const content = { ...request, recordLibrary: version }
    /**
     * Returns the edited purchase request if the server has saved it, false if not, and undefined if that is unknown.
     */
    async function findUpdatedRequest(): Promise<PurchaseRequest | false | undefined> {
      const response = await findPurchaseRequest(existingRequest!)
      if (!response.ok) return undefined
      const savedRequest = response.data
      return savedRequest !== undefined && containsValues(savedRequest, content) ? savedRequest : false
    }

    const { ok } = await sendForm(libraryPurchase_save, draft, {
      page,
      ...(existingRequest ? { findOnServer: findUpdatedRequest } : draftLookup(content)),
      updateExisting: ({ id }) =>
        call('POST', libraryPurchase_save, { ...draft, recordLibraryPurchaseDTO: { ...request, id } }),
    })
    return ok
  }
}
