import { joinNonEmpty, musicStyleText, musicTypeText, recordingLanguagesText, regionText } from '@/catalogue/entryTexts'
import { factIcons } from '@/catalogue/rowFacts'
import type { DictEntry, LinkedArtist, Artist } from '@/types/catalogue'
import { listFromJson } from '@/utils/json'
import { pictureUrl } from '@/utils/pictures'
import type { Fact } from '../../parts/entry'

type WithFields = Pick<Artist, 'fieldMap'>

export const factsOf = ({ fieldMap }: WithFields): Fact[] =>
  [
    { icon: factIcons.language, text: recordingLanguagesText(fieldMap?.languages) },
    { icon: factIcons.genre, text: musicTypeText(fieldMap?.music_type) },
    { icon: factIcons.style, text: musicStyleText(fieldMap?.music_style) },
    { icon: factIcons.region, text: regionText(fieldMap?.region) },
  ].filter((fact) => fact.text)

/** Website or social media account of an artist. */
export interface Contact {
  /** URL of the icon. */
  icon: string
  text: string
  /** URL or account name, which a tap copies. */
  address: string
}
const websiteIconUrl = pictureUrl('vesko/gfwz.png')

interface StoredWebsite {
  /** Label. */
  value0?: string
  /** URL. */
  value1?: string
}
export const websitesOf = ({ fieldMap }: WithFields): Contact[] =>
  listFromJson<StoredWebsite>(fieldMap?.official_website).flatMap(({ value0: label, value1: address }) =>
    address ? { icon: websiteIconUrl, text: joinNonEmpty([label, address], '：'), address } : [],
  )

interface StoredAccount {
  /** Id of the platform. */
  value0?: DictEntry['id']
  /** Account name or URL. */
  value1?: string
  /** URL of the platform's icon. */
  value2?: string
}
export const socialAccountsOf = ({ fieldMap }: WithFields): Contact[] =>
  listFromJson<StoredAccount>(fieldMap?.social_media).flatMap(({ value1: address, value2: platformIconUrl }) =>
    address ? { icon: platformIconUrl || websiteIconUrl, text: address, address } : [],
  )

/**
 * Groups and other stage names of an artist, from the field `associated_information`. Old entries store other data
 * there, without `starName`.
 */
export function linkedArtistsOf({ fieldMap }: WithFields): LinkedArtist[] {
  const artists = listFromJson<LinkedArtist>(fieldMap?.associated_information)
  return artists[0]?.starName ? artists : []
}
