import type { Id } from './account'

/** Question in the help centre. */
export interface HelpItem {
  id: Id
  name: string
}

/** Article by the operator: a help text or a community article. */
export interface ContentArticle {
  id?: Id
  title?: string
  /** HTML. */
  text?: string
  pic?: string
  /** Publication date as displayed in lists. */
  createDate?: string
  /** Publication date from which the article page calculates the article's age. */
  time?: string
  /** Number of views. */
  browse?: number
}

export interface Feedback {
  text: string
  name: string
  mobile: string
  email: string
  /** Topic: id from the dictionary `feedback_type`. */
  dictId?: number
}
