import { joinNonEmpty, musicStyleText, musicTypeText, recordingLanguagesText, regionText } from '@/catalogue/entryTexts'
import type { DictEntry, LinkedArtist, Artist } from '@/types/catalogue'
import { listFromJson } from '@/utils/json'
import { pictureUrl } from '@/utils/pictures'
import type { Fact } from '../../parts/entry'

type WithFields = Pick<Artist, 'fieldMap'>

export const factsOf = ({ fieldMap }: WithFields): Fact[] =>
  [
    { icon: 'yuz', text: recordingLanguagesText(fieldMap?.languages) },
    { icon: 'yylx', text: musicTypeText(fieldMap?.music_type) },
    { icon: 'yyfg', text: musicStyleText(fieldMap?.music_style) },
    { icon: 'fxgj', text: regionText(fieldMap?.region) },
  ].filter((fact) => fact.text)

/** Website or social media account of an artist. */
export interface Contact {
  icon: string
  text: string
  /** URL or account name, which a tap copies. */
  address: string
}
const siteIcon = pictureUrl('vesko/gfwz.png')

interface StoredWebsite {
  value0?: string
  value1?: string
}
export const websitesOf = ({ fieldMap }: WithFields): Contact[] =>
  listFromJson<StoredWebsite>(fieldMap?.official_website).flatMap(({ value0, value1: address }) =>
    address ? { icon: siteIcon, text: joinNonEmpty([value0, address], '：'), address } : [],
  )

interface StoredAccount {
  value0?: DictEntry['id']
  value1?: string
  /** URL of the platform's icon. */
  value2?: string
}
export const socialAccountsOf = ({ fieldMap }: WithFields): Contact[] =>
  listFromJson<StoredAccount>(fieldMap?.social_media).flatMap(({ value1: address, value2 }) =>
    address ? { icon: value2 || siteIcon, text: address, address } : [],
  )

/** Groups and other stage names. Old entries store other data in this field, without `starName`. */
export function linkedArtistsOf({ fieldMap }: WithFields): LinkedArtist[] {
  const artists = listFromJson<LinkedArtist>(fieldMap?.associated_information)
  return artists[0]?.starName ? artists : []
}
