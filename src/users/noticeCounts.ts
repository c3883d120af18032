import { call, type Outcome } from '@/kit/http'
import { fabulous_auditCount } from '@/types/endpoints'
import { editNotices } from '@/types/userCentre'

/** The kinds of all notices about the user's changes to the catalogue. */
export const editKinds = Object.values(editNotices).flat()

/** How many notices of some kinds the user hasn't seen. */
export async function countNotices(kinds: readonly number[]): Promise<Outcome<number>> {
  const answer = await call('GET', fabulous_auditCount, { types: kinds.join(',') })
  return answer.ok ? { ok: true, data: (answer.data ?? []).reduce((sum, it) => sum + Number(it.seeCount), 0) } : answer
}
