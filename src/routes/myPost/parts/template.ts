import { call, type Outcome } from '@/kit/http'
import type { CmsContentField } from '@/types/contributions'
import { field_group, field_group_type, getCmsContentFieldV2 } from '@/types/endpoints'

/** Treats an empty template as a failed request, because no entry could be saved with it. */
const withRows = (answer: Outcome<CmsContentField[]>): Outcome<CmsContentField[]> =>
  answer.ok && !answer.data?.length ? { ok: false, reason: 'no-response' } : answer

/** Returns a loader for the field template of albums (2) or versions (3). */
export const fetchTemplate = (type: 2 | 3) => async () => withRows(await call('GET', getCmsContentFieldV2, { type }))

export interface ArtistTemplate {
  group: number
  rows: CmsContentField[]
}
/** Loads the field template of artists. It belongs to a field group whose id is sent back with the form. */
export async function fetchArtistTemplate(): Promise<Outcome<ArtistTemplate>> {
  const answer = await call('GET', field_group, { type: 1 })
  if (!answer.ok) return answer
  const group = answer.data?.id
  if (!group) return { ok: false, reason: 'no-response' }
  const rows = withRows(await call('GET', field_group_type, { groupId: group }))
  return rows.ok ? { ok: true, data: { group, rows: rows.data ?? [] } } : rows
}
