import type { Query } from '@/kit/pages'

/** What a moment can be about. Each subject links to a feed of all moments about it. */
export type Subject = 'topic' | 'star' | 'record' | 'category'
export const allSubjects: readonly Subject[] = ['topic', 'star', 'record', 'category']

/** Display options of the cards in a moment list, set by each page. */
export interface CardOptions {
  /** Subjects whose feeds and catalogue pages a card links to. The feed of an artist, for example, omits artists. */
  linkedSubjects: readonly Subject[]
  /** Shows the menu for hiding and reporting moments. */
  hasMenu?: boolean
  /** Videos have a play button on top, and starting one pauses the previous one. */
  pausesOtherVideos?: boolean
  /**
   * A tap on a closed poll opens the moment (default), shows a toast, sends the vote anyway (the server then refuses it
   * with a message), or does nothing.
   */
  closedPollTap?: 'openMoment' | 'showMessage' | 'vote' | 'ignore'
  hidesPollDeadline?: boolean
  /** Caps likes and comments at "99+" and shows the exact number of views. */
  capsCounts?: boolean
  /** Regardless of the operator's settings. */
  alwaysShowsCommentButton?: boolean
  /** Moments that refer to another one show only a link to the original. */
  linksToOriginal?: boolean
  /** Route of the author's profile. */
  profileRoute?: string
  /** Additional query parameters for the moment's own page. */
  momentQuery?: Query
  /** Hides the artist and shop badges of authors. */
  hidesAuthorBadges?: boolean
  /** Shows texts in full. Questions keep their HTML formatting instead of being reduced to plain text. */
  showsFullText?: boolean
  hidesQuestionBadge?: boolean
  /** Shows a delete button, for lists of the user's own moments. */
  hasDeleteButton?: boolean
  /** Regardless of the operator's settings. */
  alwaysShowsVideos?: boolean
  /**
   * `signed-in`: product links require sign-in. `to-buy`: they also have a buy button. `none`: no products are shown.
   * By default, everyone can open the links.
   */
  productLinks?: 'signed-in' | 'to-buy' | 'none'
  /** Shows the practice question that a moment is about. Only other clients can attach one. */
  showsPracticeQuestion?: boolean
  /** Shows only the first artist of a record. */
  showsFirstArtistOnly?: boolean
  hidesShareButton?: boolean
}

/** Common options of several moment lists, such as the feed of a topic. */
export const compactCardOptions: Omit<CardOptions, 'linkedSubjects'> = {
  pausesOtherVideos: true,
  closedPollTap: 'showMessage',
  capsCounts: true,
  alwaysShowsCommentButton: true,
  linksToOriginal: true,
}
