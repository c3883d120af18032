/**
 * Fields that the post editor exposes with `defineExpose` to the pages on which the user selects a post's category,
 * topic, products or poll. Such a page reads the current selection, writes the new one and navigates back. For the
 * artists and the record of a post, see `catalogueForms`.
 */
import type { Id } from './account'
import type { TopicRef, PollDetail } from './moments'
import type { Product } from './shop'

/** Existing topic or, without `id`, a new one that is created together with the post. */
export type ChosenTopic = Pick<TopicRef, 'title'> & Partial<TopicRef>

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
