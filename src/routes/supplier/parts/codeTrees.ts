import { call } from '@/kit/http'
import type { Endpoint } from '@/types/endpoint'
import { api_lakala_area, api_lakala_bank_area, api_lakala_category } from '@/types/endpoints'

/** Creates a request for a list that the server may leave out when it is empty. */
export const listRequest =
  <Row>(path: Endpoint<Row[]>) =>
  async () => {
    const response = await call('GET', path)
    return response.ok ? { ok: true as const, data: response.data ?? [] } : response
  }

/** Requests for the payment partner's trees, to be combined with `combineRequests`. */
export const codeTrees = {
  areas: listRequest(api_lakala_area),
  bankAreas: listRequest(api_lakala_bank_area),
  categories: listRequest(api_lakala_category),
}
