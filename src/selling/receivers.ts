import { call, type Outcome } from '@/kit/http'
import type { Id } from '@/types/account'
import { order_detail, order_returnAddress } from '@/types/endpoints'

export interface Receiver {
  name?: string
  phone?: string
  address?: string
}

export async function loadReceiver(orderId: Id): Promise<Outcome<Receiver>> {
  return call('GET', order_detail, { id: orderId })
}

/** Returns the address of the appraisal centre, where appraised goods are shipped first. */
export async function loadAppraisalAddress(orderId: Id): Promise<Outcome<Receiver>> {
  const response = await call('GET', order_returnAddress, { orderId })
  if (!response.ok) return response
  const { contactName, contactPhone, address } = response.data ?? {}
  return { ok: true, data: address ? { name: contactName, phone: contactPhone, address } : undefined }
}
