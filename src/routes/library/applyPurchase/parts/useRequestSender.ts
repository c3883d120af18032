import { call, type Outcome } from '@/kit/http'
import { rowsIn } from '@/kit/pager'
import { usePage } from '@/kit/pages'
import { holds, sendForm } from '@/sending/sendForm'
import { useArrivals } from '@/sending/useArrivals'
import type { Id } from '@/types/account'
import { libraryPurchase_save } from '@/types/endpoints'
import { type PurchaseDraft, type PurchaseRequest, RequestState } from '@/types/purchaseRequests'
import { findRequest, loadRequests } from '../../parts/purchaseRequests'

type Wanted = Omit<PurchaseDraft['recordLibraryPurchaseDTO'], 'id'> & { recordLibrary?: { id: Id } }

/**
 * The lists in which a new request can appear. The operator may process it before the app has confirmed that it was
 * received.
 */
async function openRequests(): Promise<Outcome<PurchaseRequest[]>> {
  const sent = await loadRequests(RequestState.sent)
  if (!sent.ok) return sent
  const answered = await loadRequests(RequestState.answered)
  if (!answered.ok) return answered
  return { ok: true, data: [...rowsIn(sent.data), ...rowsIn(answered.data)] }
}

/** Submits a new or edited request. After a dropped response, the request is looked up first to avoid a duplicate. */
export function useRequestSender(known?: PurchaseRequest) {
  const { page } = usePage()
  const arrived = useArrivals(openRequests, ({ recordLibrary, quantity, idealPrice }: Wanted) => ({
    version: recordLibrary?.id,
    quantity,
    idealPrice,
  }))

  return async function deliver(draft: PurchaseDraft): Promise<boolean> {
    const { recordLibraryDTO: version, recordLibraryPurchaseDTO: request } = draft
    const sent = { ...request, recordLibrary: version }
    async function findChanged(): Promise<PurchaseRequest | false | undefined> {
      const found = await findRequest(known!)
      return found.ok ? found.data !== undefined && holds(found.data, sent) && found.data : undefined
    }

    const { ok } = await sendForm(libraryPurchase_save, draft, {
      page,
      ...(known ? { find: findChanged } : arrived(sent)),
      correct: ({ id }) =>
        call('POST', libraryPurchase_save, { ...draft, recordLibraryPurchaseDTO: { ...request, id } }),
    })
    return ok
  }
}
