import type { Id } from './account'

/** A question of the help centre; its answer has a page of its own. */
export interface HelpItem {
  id: Id
  name: string
}

/** An article of the operator: a help text by its code, or one of the community. */
export interface ContentArticle {
  id?: Id
  title?: string
  /** HTML. */
  text?: string
  pic?: string
  /** Lists show the date as it is, the article's page says how long ago it was. */
  createDate?: string
  time?: string
  browse?: number
}

export interface Feedback {
  text: string
  name: string
  mobile: string
  email: string
  /** What it is about, by its number in the dictionary `feedback_type`. */
  dictId?: number
}
