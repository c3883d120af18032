import type { News } from '../../src/types/news'
import type { Row } from '../table'

/** An article as stored. `newsRow` adds the remaining fields to responses. */
export type ArticleFields = Omit<News, 'id' | 'recordLibrary' | 'typeName' | 'authenticationMsg'> & {
  recordLibraryId?: number
}
export type Article = Readonly<Row<ArticleFields>>
