/** What a moment may be about. Its name leads to all moments about it; artists and records have their own pages too. */
export type Subject = 'topic' | 'star' | 'record' | 'category'
export const allSubjects: readonly Subject[] = ['topic', 'star', 'record', 'category']

/** In what the lists of moments differ: whatever a card does in one list and not in another is said here, by its page. */
export interface FeedManner {
  /** What the cards link; the page of an artist says nothing new by naming them again. */
  subjects: readonly Subject[]
  /** Readers can hide a moment or report it. */
  menu?: boolean
}
