/** What all entries of the catalogue have beside their `fieldMap`. */
import type { RecordEntry, StarRef } from '@/types/catalogue'

/** The addresses of an entry's pictures, the cover first and each once. */
export const picturesOf = ({ pic, url = '' }: Partial<Pick<RecordEntry, 'pic' | 'url'>>) =>
  [...new Set([pic, ...url.split(',')])].flatMap((it) => it || [])

/** The artists of an entry as it is saved: whoever is chosen comes with more than an entry keeps. */
export function starFields(artists: StarRef[]): { star: string; starId: string } {
  const stars = artists.map(({ id, starName, artist_chinese_name = '', artist_english_name = '' }) => ({
    id,
    starName,
    artist_chinese_name,
    artist_english_name,
  }))
  return { star: JSON.stringify(stars), starId: JSON.stringify(stars.map(({ id }) => id)) }
}
