import { call } from '@/kit/http'
import type { Endpoint } from '@/types/endpoint'
import { api_lakala_area, api_lakala_bank_area, api_lakala_category } from '@/types/endpoints'

/** Asks for a list that the server may leave out when it is empty. */
export const listOf =
  <Row>(path: Endpoint<Row[]>) =>
  async () => {
    const answer = await call('GET', path)
    return answer.ok ? { ok: true as const, data: answer.data ?? [] } : answer
  }

/** The questions for the partner's trees, for `together`. */
export const codeTrees = {
  areas: listOf(api_lakala_area),
  bankAreas: listOf(api_lakala_bank_area),
  categories: listOf(api_lakala_category),
}
