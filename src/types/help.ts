import type { Id } from './account'

export interface HelpItem {
  id: Id
  name: string
}

/** Article by the operator: a help text, identified by its code, or a community article. */
export interface ContentArticle {
  id?: Id
  title?: string
  /** HTML. */
  text?: string
  pic?: string
  /** Publication date. Lists show `createDate` as it is; the article page shows the age computed from `time`. */
  createDate?: string
  time?: string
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
