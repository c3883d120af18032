import { joinNonEmpty, musicStyleText, musicTypeText, regionText } from '@/catalogue/entryTexts'
import { parseCreditedArtist, type ArtistLink } from '@/catalogue/recordNames'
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
    { icon: 'fxgj', text: regionText(fieldMap?.region) },
    { icon: 'cpgs', text: joinNonEmpty(companies, '、') },
    { icon: 'fxsj', text: fieldMap?.Issue_date ?? '' },
    { icon: 'yuz', text: joinNonEmpty(languages, '、') },
    { icon: 'yylx', text: musicTypeText(fieldMap?.music_type) },
    { icon: 'yyfg', text: musicStyleText(fieldMap?.music_style) },
  ].filter((fact) => fact.text)
}

export interface CreditRow {
  chineseName: string
  englishName: string
  artists: ArtistLink[]
}

/** Shown if a record has no credits. */
const defaultCredits: CreditRow[] = [
  { chineseName: '演唱', englishName: 'Vocal By', artists: [] },
  { chineseName: '作词', englishName: 'Lyrics By', artists: [] },
  { chineseName: '作曲', englishName: 'Compose By', artists: [] },
]

const formatRole = (role = '') => (role === '' || role.includes('By') ? role : `${role} By`)

export function creditsOf({ fieldMap }: WithFields): CreditRow[] {
  const credits = listFromJson<Credit>(fieldMap?.credits)
  if (!credits[0]?.value0) return defaultCredits
  return credits.map(({ value0 = '', value1, value2 }) => ({
    chineseName: value0,
    englishName: formatRole(value1),
    artists: Array.isArray(value2) ? value2.map(parseCreditedArtist) : [],
  }))
}
