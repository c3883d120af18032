/**
 * The kinds of community posts. The composer, feeds, cards and search are all driven by this table, so a new kind only
 * needs an entry here. The stand-in server imports this file too, so its imports are relative.
 */
import { MomentType, type NoteType } from '../types/moments'

export type PostType = Exclude<MomentType, NoteType>

interface PostKind {
  name: string
  /** Labels of the buttons for writing and for finding such a post. */
  writeLabel: string
  searchLabel: string
  /** Placeholder of the composer. */
  placeholder: string
  /** Name of the feed tab in which a new post comes first. */
  feedTabName: string
  /** Lists show a badge and plain text instead of HTML. */
  hasBadge?: true
}

export const postKinds: Record<PostType, PostKind> = {
  [MomentType.post]: {
    name: '动态',
    writeLabel: '帖子',
    searchLabel: '互动',
    placeholder: '请输入内容',
    feedTabName: '最新',
  },
  [MomentType.question]: {
    name: '提问',
    writeLabel: '提问',
    searchLabel: '提问',
    placeholder: '文字简练，优先表达问题关键点',
    feedTabName: '提问',
    hasBadge: true,
  },
}

/** All other types are notes: plain text under an article or a product. */
export const isPostType = (type: number): type is PostType => type in postKinds
export const postTypes = Object.values(MomentType).filter(isPostType)
/** Tabs for the kinds other than posts. They come last in each feed. */
export const otherFeeds = postTypes
  .filter((type) => type !== MomentType.post)
  .map((type) => ({ type, name: postKinds[type].feedTabName }))
