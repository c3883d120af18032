import { call, type Outcome } from '@/kit/http'
import { rowsIn } from '@/kit/pager'
import { usePage } from '@/kit/pages'
import { libraryPurchase_save } from '@/types/endpoints'
import { type PurchaseDraft, type PurchaseRequest, RequestState } from '@/types/purchaseRequests'
import { cents } from '@/utils/money'
import { sendForm } from '@/utils/sendForm'
import { useArrivals } from '@/utils/useArrivals'
import { findRequest, loadRequests } from '../../parts/purchaseRequests'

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
  const arrived = useArrivals(openRequests)

  return async function deliver(draft: PurchaseDraft): Promise<boolean> {
    const { recordLibraryDTO: version, recordLibraryPurchaseDTO: request } = draft
    const isIt = (it: PurchaseRequest) =>
      String(it.recordLibrary?.id) === String(version.id) &&
      Number(it.quantity) === Number(request.quantity) &&
      cents(it.idealPrice) === cents(request.idealPrice) &&
      (['guestBook', 'name', 'phone', 'address'] as const).every((name) => (it[name] ?? '') === (request[name] ?? ''))
    async function findChanged(): Promise<PurchaseRequest | false | undefined> {
      const found = await findRequest(known!)
      return found.ok ? found.data !== undefined && isIt(found.data) && found.data : undefined
    }

    const { ok } = await sendForm(libraryPurchase_save, draft, {
      page,
      ...(known ? { find: findChanged } : arrived(isIt)),
      correct: ({ id }) =>
        call('POST', libraryPurchase_save, { ...draft, recordLibraryPurchaseDTO: { ...request, id } }),
    })
    return ok
  }
}
