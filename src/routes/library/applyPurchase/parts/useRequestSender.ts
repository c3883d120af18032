import { call, type Outcome } from '@/kit/http'
import { rowsIn } from '@/kit/pager'
import { usePage } from '@/kit/pages'
import { containsValues, sendForm } from '@/sending/sendForm'
import { useDraftLookup } from '@/sending/useDraftLookup'
import type { Id } from '@/types/account'
import { libraryPurchase_save } from '@/types/endpoints'
import { type PurchaseDraft, type PurchaseRequest, RequestState } from '@/types/purchaseRequests'
import { findPurchaseRequest, loadPurchaseRequests } from '../../parts/purchaseRequests'

type RequestContent = Omit<PurchaseDraft['recordLibraryPurchaseDTO'], 'id'> & { recordLibrary?: { id: Id } }

/**
 * The lists in which a new request can appear. The operator may process it before the app has confirmed that it was
 * received.
 */
async function loadOpenRequests(): Promise<Outcome<PurchaseRequest[]>> {
  const sent = await loadPurchaseRequests(RequestState.sent)
  if (!sent.ok) return sent
  const answered = await loadPurchaseRequests(RequestState.answered)
  if (!answered.ok) return answered
  return { ok: true, data: [...rowsIn(sent.data), ...rowsIn(answered.data)] }
}

/** Submits a new or edited request. After a dropped response, the request is looked up first to avoid a duplicate. */
export function useRequestSender(existingRequest?: PurchaseRequest) {
  const { page } = usePage()
  const draftLookup = useDraftLookup(loadOpenRequests, ({ recordLibrary, quantity, idealPrice }: RequestContent) => ({
    version: recordLibrary?.id,
    quantity,
    idealPrice,
  }))

  return async function sendRequest(draft: PurchaseDraft): Promise<boolean> {
    const { recordLibraryDTO: version, recordLibraryPurchaseDTO: request } = draft
    const sent = { ...request, recordLibrary: version }
    async function findUpdatedRequest(): Promise<PurchaseRequest | false | undefined> {
      const response = await findPurchaseRequest(existingRequest!)
      return response.ok
        ? response.data !== undefined && containsValues(response.data, sent) && response.data
        : undefined
    }

    const { ok } = await sendForm(libraryPurchase_save, draft, {
      page,
      ...(existingRequest ? { findOnServer: findUpdatedRequest } : draftLookup(sent)),
      updateExisting: ({ id }) =>
        call('POST', libraryPurchase_save, { ...draft, recordLibraryPurchaseDTO: { ...request, id } }),
    })
    return ok
  }
}
