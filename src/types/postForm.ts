/**
 * Fields that the post editor exposes with `defineExpose` to its pickers. A picker reads the current selection from
 * them, writes the new one and navigates back. For the artists and the record, see `catalogueForms`.
 */
import type { Id } from './account'
import type { QyDialogu, QyPoll } from './moments'
import type { Product } from './shop'

/** Existing topic or, without `id`, a new one that is created together with the post. */
export type ChosenTopic = Pick<QyDialogu, 'title'> & Partial<QyDialogu>

export interface PostForm {
  /** Category; required for every post. */
  treeObj?: { id: Id; name: string }
  /** Absent if the post has no topic. */
  htObj?: ChosenTopic
  /** Up to three products, in the order of selection. */
  productList: Product[]
  /** Poll as saved by the server. To edit it, open the poll editor with `pollId`. */
  pollObj?: QyPoll
}
