/**
 * What the page that writes a post offers (`defineExpose`) to the pages that choose something for it. They start from these
 * fields, write the choice into them and go back. Its artists and its record are the fields of `catalogueForms`.
 */
import type { Id } from './account'
import type { QyDialogu, QyPoll } from './moments'
import type { Product } from './shop'

/** A topic that there is or, without an id, one that the server gets to know along with the post. */
export type ChosenTopic = Pick<QyDialogu, 'title'> & Partial<QyDialogu>

export interface PostForm {
  /** The category; each post needs one. */
  treeObj?: { id: Id; name: string }
  /** None when the user takes part in no topic. */
  htObj?: ChosenTopic
  /** At most three, in the order in which they were chosen. */
  productList: Product[]
  /** The poll as the server has saved it. Its editor opens with `pollId`, to change the one that is there. */
  pollObj?: QyPoll
}
