/**
 * The kinds of what people write in the community. Whoever writes, lists, shows or finds posts goes by this table, so a new
 * kind gets its row here. The stand-in server reads this file too, so its imports are relative.
 */
import { MomentType, type NoteType } from '../types/moments'

export type PostType = Exclude<MomentType, NoteType>

interface PostKind {
  name: string
  /** What the buttons call it that lead to writing one, and to finding some. */
  toWrite: string
  toFind: string
  /** Stands in the composer until something is written. */
  hint: string
  /** The view of a feed in which a new one comes first. */
  feed: string
  /** Lists show its words behind its name; of all others they show the HTML. */
  isTagged?: true
}

export const postKinds: Record<PostType, PostKind> = {
  [MomentType.post]: { name: '动态', toWrite: '帖子', toFind: '互动', hint: '请输入内容', feed: '最新' },
  [MomentType.question]: {
    name: '提问',
    toWrite: '提问',
    toFind: '提问',
    hint: '文字简练，优先表达问题关键点',
    feed: '提问',
    isTagged: true,
  },
}

/** All others are notes: plain text under an article or under goods. */
export const isPostType = (type: number): type is PostType => type in postKinds
export const postTypes = Object.values(MomentType).filter(isPostType)
/** Feeds mix nothing into posts: each other kind has a view of its own, the last ones. */
export const otherFeeds = postTypes
  .filter((type) => type !== MomentType.post)
  .map((type) => ({ type, name: postKinds[type].feed }))
