import { call } from '@/kit/http'
import type { Endpoint } from '@/types/endpoint'
import { api_lakala_area, api_lakala_bank_area, api_lakala_category } from '@/types/endpoints'

/** Creates a request for a list that the server may leave out when it is empty. */
export const listOf =
  <Row>(path: Endpoint<Row[]>) =>
  async () => {
    const answer = await call('GET', path)
    return answer.ok ? { ok: true as const, data: answer.data ?? [] } : answer
  }

/** Requests for the payment partner's trees, to be combined with `together`. */
export const codeTrees = {
  areas: listOf(api_lakala_area),
  bankAreas: listOf(api_lakala_bank_area),
  categories: listOf(api_lakala_category),
}
