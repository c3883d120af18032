import { joinNonEmpty, musicStyleText, musicTypeText, regionText } from '@/catalogue/entryTexts'
import { parseCreditedArtist, type ArtistLink } from '@/catalogue/recordNames'
import { factIcons } from '@/catalogue/rowFacts'
import type { Credit, DictEntry, RecordEntry, ReleaseLabel } from '@/types/catalogue'
import { listFromJson } from '@/utils/json'
import type { Fact } from '../../parts/entry'

type WithFields = Pick<RecordEntry, 'fieldMap'>

export function factsOf({ fieldMap }: WithFields): Fact[] {
  const companies = listFromJson<ReleaseLabel>(fieldMap?.release_labels).map((it) =>
    joinNonEmpty([it.value0, it.value1], '/'),
  )
  const languages = listFromJson<DictEntry>(fieldMap?.languages).map((it) => it.dictName || it.dic)
  return [
    { icon: factIcons.region, text: regionText(fieldMap?.region) },
    { icon: factIcons.company, text: joinNonEmpty(companies, '、') },
    { icon: factIcons.releaseDate, text: fieldMap?.Issue_date ?? '' },
    { icon: factIcons.language, text: joinNonEmpty(languages, '、') },
    { icon: factIcons.genre, text: musicTypeText(fieldMap?.music_type) },
    { icon: factIcons.style, text: musicStyleText(fieldMap?.music_style) },
  ].filter((fact) => fact.text)
}

/** A role, such as "作曲" ("Compose By"), and the artists who had it. */
export interface CreditRow {
  chineseRole: string
  englishRole: string
  artists: ArtistLink[]
}

/** Shown if a record has no credits. */
const defaultCredits: CreditRow[] = [
  { chineseRole: '演唱', englishRole: 'Vocal By', artists: [] },
  { chineseRole: '作词', englishRole: 'Lyrics By', artists: [] },
  { chineseRole: '作曲', englishRole: 'Compose By', artists: [] },
]

/** Returns "Vocal By" for "Vocal". */
const formatEnglishRole = (role = '') => (role === '' || role.includes('By') ? role : `${role} By`)

export function creditsOf({ fieldMap }: WithFields): CreditRow[] {
  const credits = listFromJson<Credit>(fieldMap?.credits)
  if (!credits[0]?.value0) return defaultCredits
  return credits.map(({ value0: chineseRole = '', value1: englishRole, value2: artists }) => ({
    chineseRole,
    englishRole: formatEnglishRole(englishRole),
    artists: Array.isArray(artists) ? artists.map(parseCreditedArtist) : [],
  }))
}
