import type { Id } from './account'

/** A content article; its type says what it is about (41: the summary of a ranking). */
export interface News {
  id: number
  title: string
  pic: string
  type: number
  /** 2: published. */
  state: number
  releaseTime?: string
  createDate: string
  browseCount: number
  /** The body, HTML. */
  details?: string
  /** The ranking that a summary sums up. */
  rankId?: number
  uid?: Id
  user?: { id: Id; nickName?: string }
}
