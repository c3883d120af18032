import { call, type Outcome } from '@/kit/http'
import type { CmsContentField } from '@/types/contributions'
import { field_group, field_group_type, getCmsContentFieldV2 } from '@/types/endpoints'

/** Without rows nothing could be saved, so that counts as no answer. */
const withRows = (answer: Outcome<CmsContentField[]>): Outcome<CmsContentField[]> =>
  answer.ok && !answer.data?.length ? { ok: false, why: 'no-answer' } : answer

/** The template of albums (2) or of versions (3). */
export const askTemplate = (type: 2 | 3) => async () => withRows(await call('GET', getCmsContentFieldV2, { type }))

export interface ArtistTemplate {
  group: number
  rows: CmsContentField[]
}
/** Artists have theirs in a group, whose number goes back with the form. */
export async function askArtistTemplate(): Promise<Outcome<ArtistTemplate>> {
  const answer = await call('GET', field_group, { type: 1 })
  if (!answer.ok) return answer
  const group = answer.data?.id
  if (!group) return { ok: false, why: 'no-answer' }
  const rows = withRows(await call('GET', field_group_type, { groupId: group }))
  return rows.ok ? { ok: true, data: { group, rows: rows.data ?? [] } } : rows
}
