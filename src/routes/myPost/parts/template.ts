import { call, type Outcome } from '@/kit/http'
import type { CmsContentField } from '@/types/contributions'
import { getCmsContentFieldV2 } from '@/types/endpoints'

/** The template of albums (2) or of versions (3). Without rows nothing could be saved, so that counts as no answer. */
export const askTemplate = (type: 2 | 3) => async (): Promise<Outcome<CmsContentField[]>> => {
  const answer = await call('GET', getCmsContentFieldV2, { type })
  return answer.ok && !answer.data?.length ? { ok: false, why: 'no-answer' } : answer
}
