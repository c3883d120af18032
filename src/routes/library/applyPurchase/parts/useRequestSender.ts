import { call, type Outcome } from '@/kit/http'
import { msg } from '@/kit/notices'
import { rowsIn } from '@/kit/pager'
import { usePage } from '@/kit/pages'
import { libraryPurchase_save } from '@/types/endpoints'
import { type PurchaseDraft, type PurchaseRequest, RequestState } from '@/types/purchaseRequests'
import { cents } from '@/utils/money'
import { sendForm } from '@/utils/sendForm'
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
  /** The latest request before the one of this form: people ask for the same again, and that one has not arrived now. */
  let latest: number | undefined

  async function findSent(): Promise<Outcome<PurchaseRequest[]>> {
    if (!known) return openRequests()
    const found = await findRequest(known)
    return found.ok ? { ok: true, data: found.data && [found.data] } : found
  }

  return async function deliver(draft: PurchaseDraft): Promise<boolean> {
    const { recordLibraryDTO: version, recordLibraryPurchaseDTO: request } = draft
    const isIt = (it: PurchaseRequest) =>
      (known || Number(it.id) > Number(latest)) &&
      String(it.recordLibrary?.id) === String(version.id) &&
      Number(it.quantity) === Number(request.quantity) &&
      cents(it.idealPrice) === cents(request.idealPrice) &&
      (['guestBook', 'name', 'phone', 'address'] as const).every((name) => (it[name] ?? '') === (request[name] ?? ''))

    if (!known && latest === undefined) {
      const earlier = await openRequests()
      if (!earlier.ok) return earlier.why === 'no-answer' && msg('网络异常，请稍后重试')
      latest = Math.max(0, ...(earlier.data ?? []).map(({ id }) => Number(id)))
    }
    const { ok } = await sendForm(libraryPurchase_save, draft, {
      page,
      async find() {
        const found = await findSent()
        return found.ok ? (found.data?.find(isIt) ?? false) : undefined
      },
      correct: ({ id }) =>
        call('POST', libraryPurchase_save, { ...draft, recordLibraryPurchaseDTO: { ...request, id } }),
    })
    return ok
  }
}
