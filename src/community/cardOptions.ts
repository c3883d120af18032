import type { Query } from '@/kit/pages'

/** What a moment can be about. Each subject links to a feed of all moments about it. */
export type Subject = 'topic' | 'star' | 'record' | 'category'
export const allSubjects: readonly Subject[] = ['topic', 'star', 'record', 'category']

/** Display options of the cards in a moment list, set by each page. */
export interface CardOptions {
  /** Subjects that the cards link by name. An artist's page, for example, leaves out artists. */
  subjects: readonly Subject[]
  /** Subjects (artists, records) that the cards also show with a picture. Defaults to `subjects`. */
  entries?: readonly Subject[]
  /** Shows the menu for hiding and reporting moments. */
  menu?: boolean
  /** Videos have a play button on top, and starting one pauses the previous one. */
  playsOne?: boolean
  /** A tap on a closed poll opens the moment (default), shows a toast, sends the vote anyway, or does nothing. */
  closedPoll?: 'opens' | 'says' | 'votes' | 'nothing'
  /** Hides the deadline of open polls. */
  openEnded?: boolean
  /** Caps likes and comments at "99+" and shows the exact number of views. */
  plainCounts?: boolean
  /** Always shows the comment button, regardless of the operator's settings. */
  comments?: boolean
  /** Moments that refer to another one show only a link to the original. */
  linksSource?: boolean
  /** Route of the author's profile, and additional query parameters for the moment's page. */
  home?: string
  opens?: Query
  /** Hides the artist and shop badges of authors. */
  plainAuthors?: boolean
  /** Shows texts in full and questions as HTML. */
  fullText?: boolean
  /** Hides the badge of questions. */
  untagged?: boolean
  /** Shows a delete button, for lists of the user's own moments. */
  deletes?: boolean
  /** Always shows videos, regardless of the operator's settings. */
  videos?: boolean
  /**
   * Products open for signed-in users only, also have a buy button, or are hidden. By default, they open for everyone.
   */
  goods?: 'signed-in' | 'to-buy' | 'none'
  /** Shows the practice question attached to a moment. */
  question?: boolean
  /** Shows only the first artist of a record. */
  firstArtist?: boolean
  notShared?: boolean
}

/** Options shared by the feeds about a single subject. */
export const hubCardOptions: Omit<CardOptions, 'subjects'> = {
  playsOne: true,
  closedPoll: 'says',
  plainCounts: true,
  comments: true,
  linksSource: true,
}
