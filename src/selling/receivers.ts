import { call, type Outcome } from '@/kit/http'
import type { Id } from '@/types/account'
import { order_detail, order_returnAddress } from '@/types/endpoints'

export interface Receiver {
  name?: string
  phone?: string
  address?: string
}

export async function loadReceiver(id: Id): Promise<Outcome<Receiver>> {
  return call('GET', order_detail, { id })
}
/** Returns the address of the appraisal centre, where appraised goods are shipped first. */
export async function loadAppraisalAddress(orderId: Id): Promise<Outcome<Receiver>> {
  const answer = await call('GET', order_returnAddress, { orderId })
  if (!answer.ok || !answer.data?.address) return answer.ok ? { ok: true, data: undefined } : answer
  const { contactName, contactPhone, address } = answer.data
  return { ok: true, data: { name: contactName, phone: contactPhone, address } }
}
