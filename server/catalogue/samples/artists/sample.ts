/** What a sample artist and album say about themselves; everything else is drawn from it. Names in lists part at "、". */
export interface SampleAlbum {
  title: string
  chinese?: string
  english?: string
  /** A year, a month or a day, as far as it is known. */
  date: string
  label: string
  about: string
  /** Dictionary items; the artist's where they are left out. */
  genre?: string
  styles?: string
  languages?: string
  category?: string
  /** How many versions there are; drawn where it is left out. */
  versions?: number
  /** Songs that matter by name; further ones are drawn. */
  songs?: string
  /** How many songs there are and how long they take together, where the text speaks of it. */
  tracks?: number
  minutes?: number
  /** Further artists. */
  with?: string
  /** The number of the sleeve's design; the album's id where it is left out. */
  sleeve?: number
  /** What the app must cope with: nothing to see, to thank for or to rate, or a change that awaits its review. */
  lacks?: ('picture' | 'credits' | 'ratings')[]
  inReview?: boolean
}

export interface SampleArtist {
  name: string
  chinese?: string
  english?: string
  otherNames?: string
  realName?: string
  from: string
  sex: '男' | '女' | '组合' | '其他'
  languages: string
  genre: string
  styles: string
  brief: string
  albums: SampleAlbum[]
  /** Other artists that belong to this one. */
  related?: string
  inReview?: boolean
}
