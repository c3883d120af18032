/**
 * The kinds of community posts. The composer, feeds, cards and search are all driven by this table, so a new kind only
 * needs a `MomentType` and an entry here. The stand-in server imports this file too, so its imports are relative.
 */
import { MomentType, type NoteType } from '../types/moments'

export type PostType = Exclude<MomentType, NoteType>

interface PostKind {
  name: string
  /** Label of the button that opens the composer. */
  writeLabel: string
  searchTabLabel: string
  /** Placeholder of the composer. */
  placeholder: string
  /** Name of the feed tab in which a new post comes first. */
  feedTabName: string
  /** Lists show posts of this kind without HTML formatting, after a badge with `name`. */
  showsPlainTextWithBadge?: true
}

export const postKinds: Record<PostType, PostKind> = {
  [MomentType.post]: {
    name: '动态',
    writeLabel: '帖子',
    searchTabLabel: '互动',
    placeholder: '请输入内容',
    feedTabName: '最新',
  },
  [MomentType.question]: {
    name: '提问',
    writeLabel: '提问',
    searchTabLabel: '提问',
    placeholder: '文字简练，优先表达问题关键点',
    feedTabName: '提问',
    showsPlainTextWithBadge: true,
  },
}

/** All other types are notes: plain text under an article or a product. */
export const isPostType = (type: number): type is PostType => type in postKinds
export const postTypes = Object.values(MomentType).filter(isPostType)
/** One feed tab for each post type except `MomentType.post`, which has several tabs of its own before these. */
export const otherTypeTabs = postTypes
  .filter((type) => type !== MomentType.post)
  .map((type) => ({ type, name: postKinds[type].feedTabName }))
