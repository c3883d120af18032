import type { Query } from '@/kit/pages'

/** What a moment may be about. Its name leads to all moments about it; artists and records have their own pages too. */
export type Subject = 'topic' | 'star' | 'record' | 'category'
export const allSubjects: readonly Subject[] = ['topic', 'star', 'record', 'category']

/** In what the lists of moments differ: whatever a card does in one list and not in another is said here, by its page. */
export interface FeedManner {
  /** What the cards link in words; the page of an artist says nothing new by naming them again. */
  subjects: readonly Subject[]
  /** The artists and records of which the cards show more than the name: by default those that they link in words. */
  entries?: readonly Subject[]
  /** Readers can hide a moment or report it. */
  menu?: boolean
  /** A play button lies over each video, and starting one stops the one before. */
  playsOne?: boolean
  /** What a tap on an option does when the poll is over: it opens the moment, says so, is sent anyway, or does nothing. */
  closedPoll?: 'opens' | 'says' | 'votes' | 'nothing'
  /** Polls that are still open don't say until when. */
  openEnded?: boolean
  /** Likes and comments are counted up to "99+", views in full. */
  plainCounts?: boolean
  /** Comments show whatever the operator has set. */
  comments?: boolean
  /** A moment that stands for another one shows nothing but a link to it. */
  linksSource?: boolean
  /** The route to which the author's name leads, and what the moment's own page is told. */
  home?: string
  opens?: Query
  /** Authors stand there without the badges of artists and shops. */
  plainAuthors?: boolean
  /** Every text is drawn in full and with its HTML. */
  fullText?: boolean
  /** Questions are read without saying that they are. */
  untagged?: boolean
  /** The user's own moments can be deleted here. */
  deletes?: boolean
  /** Videos show whatever the operator has set. */
  videos?: boolean
  /** Goods open for signed-in users only, have a button besides, or stay away. */
  goods?: 'signed-in' | 'to-buy' | 'none'
  /** Shows the practice question that a moment is about. */
  question?: boolean
  /** A record names its first artist only. */
  firstArtist?: boolean
  notShared?: boolean
}

/** How moments look on the pages that gather them by their subject. */
export const hubManner: Omit<FeedManner, 'subjects'> = {
  playsOne: true,
  closedPoll: 'says',
  plainCounts: true,
  comments: true,
  linksSource: true,
}
