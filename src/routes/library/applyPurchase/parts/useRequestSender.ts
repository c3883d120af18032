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

/** Where a new request lies. The operator may have answered it before its user hears that it has arrived. */
async function openRequests(): Promise<Outcome<PurchaseRequest[]>> {
  const sent = await loadRequests(RequestState.sent)
  if (!sent.ok) return sent
  const answered = await loadRequests(RequestState.answered)
  if (!answered.ok) return answered
  return { ok: true, data: [...rowsIn(sent.data), ...rowsIn(answered.data)] }
}

/** Sends a request, new or changed. After a lost answer it is looked for, so that none is made twice. */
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
