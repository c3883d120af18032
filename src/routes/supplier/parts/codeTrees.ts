import { call } from '@/kit/http'
import type { Endpoint } from '@/types/endpoint'
import { api_lakala_area, api_lakala_bank_area, api_lakala_category } from '@/types/endpoints'

/**
 * Creates a request for a list. If the server sends no list, returns an empty one, as `combineRequests` requires data.
 */
export const createListRequest =
  <Row>(path: Endpoint<Row[]>) =>
  async () => {
    const response = await call('GET', path)
    return response.ok ? { ok: true as const, data: response.data ?? [] } : response
  }

export const codeTreeRequests = {
  areas: createListRequest(api_lakala_area),
  bankAreas: createListRequest(api_lakala_bank_area),
  categories: createListRequest(api_lakala_category),
}
