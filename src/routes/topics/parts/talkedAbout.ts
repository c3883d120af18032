import { joined } from '@/catalogue/entryTexts'
import type { Outcome } from '@/kit/http'
import type { Query } from '@/kit/pages'
import type { HotEntry } from '@/types/catalogue'

/** A subject of the community in a ranking: what it is called, how many take part, and the latest words about it. */
export interface TalkedAbout {
  id: number
  name: string
  counts: string
  /** HTML. */
  words: string[]
  query: Query
}

/** An artist or a record, with its names in other languages behind its own. */
export const talkedEntry =
  (key: 'starId' | 'libraryId', otherNames: string[]) =>
  ({ id, title, extend, person = 0, data = [] }: HotEntry): TalkedAbout => ({
    id,
    name: joined([title, ...otherNames.map((name) => extend?.[name])], '/'),
    counts: `总参与${person}`,
    words: data.map(({ content }) => content ?? ''),
    query: { [key]: id, person },
  })

export async function talkedAbout(
  asked: Promise<Outcome<{ list?: HotEntry[] }>>,
  read: (entry: HotEntry) => TalkedAbout,
): Promise<Outcome<TalkedAbout[]>> {
  const answer = await asked
  return answer.ok ? { ok: true, data: (answer.data?.list ?? []).map(read) } : answer
}
