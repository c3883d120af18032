import { call, type Outcome } from '@/kit/http'
import type { CmsContentField } from '@/types/contributions'
import { field_group, field_group_type, getCmsContentFieldV2 } from '@/types/endpoints'

/** Values of `type` in the requests for field templates. */
export const TemplateType = { artist: 1, album: 2, version: 3 } as const

/** Treats an empty template as a failed request, because no entry could be saved with it. */
const requireRows = (response: Outcome<CmsContentField[]>): Outcome<CmsContentField[]> =>
  response.ok && !response.data?.length ? { ok: false, reason: 'no-response' } : response

export const createTemplateLoader = (type: typeof TemplateType.album | typeof TemplateType.version) => async () =>
  requireRows(await call('GET', getCmsContentFieldV2, { type }))

export interface ArtistTemplate {
  groupId: number
  rows: CmsContentField[]
}
/** The template belongs to a field group whose id is sent back with the form. */
export async function fetchArtistTemplate(): Promise<Outcome<ArtistTemplate>> {
  const response = await call('GET', field_group, { type: TemplateType.artist })
  if (!response.ok) return response
  const groupId = response.data?.id
  if (!groupId) return { ok: false, reason: 'no-response' }
  const rows = requireRows(await call('GET', field_group_type, { groupId }))
  return rows.ok ? { ok: true, data: { groupId, rows: rows.data ?? [] } } : rows
}
