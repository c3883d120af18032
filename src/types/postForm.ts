/**
 * To let the user select the category, topic, products or poll of a post, the post editor opens another page. That page
 * reads the selection from the editor, writes the new one back and closes. For artists and records, the editor uses the
 * types in `catalogueForms`.
 */
import type { Id } from './account'
import type { TopicRef, PollDetail } from './moments'
import type { Product } from './shop'

/** Existing topic or, without `id`, a new one that is created together with the post. */
export type ChosenTopic = Pick<TopicRef, 'title'> & Partial<TopicRef>

/** Fields that the post editor exposes with `defineExpose` to these pages. */
export interface PostForm {
  /** Category, which every post needs. */
  treeObj?: { id: Id; name: string }
  /** Absent if the post has no topic. */
  htObj?: ChosenTopic
  /** Up to three products, in the order of selection. */
  productList: Product[]
  /** Poll that the server has already saved. */
  pollObj?: PollDetail
}
