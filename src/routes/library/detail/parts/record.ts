import { joinNonEmpty, musicStyleText, musicTypeText, regionText } from '@/catalogue/entryTexts'
import { parseCreditedArtist, type ArtistLink } from '@/catalogue/recordNames'
import type { Credit, DictEntry, RecordEntry, ReleaseLabel } from '@/types/catalogue'
import { listFromJson } from '@/utils/json'
import type { Fact } from '../../parts/entry'

type Fields = Pick<RecordEntry, 'fieldMap'>

export function factsOf({ fieldMap }: Fields): Fact[] {
  const labels = listFromJson<ReleaseLabel>(fieldMap?.release_labels).map((it) =>
    joinNonEmpty([it.value0, it.value1], '/'),
  )
  const languages = listFromJson<DictEntry>(fieldMap?.languages).map((it) => it.dictName || it.dic)
  return [
    { icon: 'fxgj', text: regionText(fieldMap?.region) },
    { icon: 'cpgs', text: joinNonEmpty(labels, '、') },
    { icon: 'fxsj', text: fieldMap?.Issue_date ?? '' },
    { icon: 'yuz', text: joinNonEmpty(languages, '、') },
    { icon: 'yylx', text: musicTypeText(fieldMap?.music_type) },
    { icon: 'yyfg', text: musicStyleText(fieldMap?.music_style) },
  ].filter((fact) => fact.text)
}

export interface CreditRow {
  chineseName: string
  englishName: string
  values: ArtistLink[]
}

/** Shown while a record has no credits. */
const unknownCredits: CreditRow[] = [
  { chineseName: '演唱', englishName: 'Vocal By', values: [] },
  { chineseName: '作词', englishName: 'Lyrics By', values: [] },
  { chineseName: '作曲', englishName: 'Compose By', values: [] },
]

const formatRole = (role = '') => (role === '' || role.includes('By') ? role : `${role} By`)

export function creditsOf({ fieldMap }: Fields): CreditRow[] {
  const credits = listFromJson<Credit>(fieldMap?.credits)
  if (!credits[0]?.value0) return unknownCredits
  return credits.map(({ value0 = '', value1, value2 }) => ({
    chineseName: value0,
    englishName: formatRole(value1),
    values: Array.isArray(value2) ? value2.map(parseCreditedArtist) : [],
  }))
}
