/** Sample data of an album. Missing values are generated. Lists of names are joined by "、". */
export interface SampleAlbum {
  title: string
  chinese?: string
  english?: string
  /** `YYYY`, `YYYY-MM` or `YYYY-MM-DD`. */
  date: string
  label: string
  about: string
  /** Names of dictionary items. `category` defaults to "专辑", the others to those of the artist. */
  genre?: string
  styles?: string
  languages?: string
  category?: string
  /** Number of versions; random by default. */
  versions?: number
  /** Specific song names; the rest are generated. */
  songs?: string
  /** Number of songs and total length, where `about` mentions them. */
  tracks?: number
  minutes?: number
  /** Names of additional artists. */
  otherArtists?: string
  /** Number of the cover design; defaults to the album's id. */
  sleeve?: number
  /** Edge cases for the app: missing pictures, credits or ratings, and a pending change. */
  missingData?: ('picture' | 'credits' | 'ratings')[]
  inReview?: boolean
}

export interface SampleArtist {
  name: string
  chinese?: string
  english?: string
  otherNames?: string
  realName?: string
  country: string
  sex: '男' | '女' | '组合' | '其他'
  languages: string
  genre: string
  styles: string
  brief: string
  albums: SampleAlbum[]
  /** Names of related groups and aliases. */
  related?: string
  inReview?: boolean
}
