/** Fields that catalogue entries have outside their `fieldMap`. */
import type { RecordEntry, StarRef } from '@/types/catalogue'
import { nonEmptyTexts } from './entryTexts'

/** URLs of an entry's pictures, cover first, without duplicates. */
export const pictureUrls = ({ pic, url = '' }: Partial<Pick<RecordEntry, 'pic' | 'url'>>) =>
  nonEmptyTexts([...new Set([pic, ...url.split(',')])])

/** Values of the fields `star` and `starId` of an entry, with only the artist properties that entries store. */
export function starFields(artists: StarRef[]): { star: string; starId: string } {
  const stars = artists.map(({ id, starName, artist_chinese_name = '', artist_english_name = '' }) => ({
    id,
    starName,
    artist_chinese_name,
    artist_english_name,
  }))
  return { star: JSON.stringify(stars), starId: JSON.stringify(stars.map(({ id }) => id)) }
}
